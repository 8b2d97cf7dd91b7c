/*
 * Keeps the list of the player's war machines in PetData and sends the requests that change it.
 * Answers come in two forms: a whole list goes through TakeList, a single machine through
 * UpdatePetData, and both complete the chip slots before storing. Start ties the model to
 * PetData.Changed, so the requests need not update it. Requests that report to analytics do so
 * only after a successful answer.
 */
#include "data/machines/war_machines.h"

#include "data/core/ask_into.h"
#include "data/player/wallet.h"
#include "engine/services/localization.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "tables/war_machine_tables.h"

using proto::inventory::Mecha;
using proto::inventory::MechaList;

namespace {

void Report(const std::string& event, int32_t group, std::optional<int32_t> rank = {}) {
  // The row of star 1 serves only to supply the name; a group without one is not reported.
  const auto row = GetPetRow(group, 1);
  if (!row) return;
  TextMap pairs{{"Mech_name", App::State<engine::Localization>().Raw(row->Name)}};
  if (rank) pairs.Set("now_rank", std::to_string(*rank));
  ChannelLogic::GoogleEvent(event, pairs);
  ChannelLogic::SendShuShuEvent(event, pairs);
}

}  // namespace

void WarMachines::Start() {
  PetData.Changed.Add(Owner(*this), [this](auto&) {
    const auto lineup = GetAllBattlePet();
    // The model follows the first machine in list order that is in the lineup. An empty lineup
    // passes null, which leaves the model as it was.
    warMachineModel->UpdateData(lineup.empty() ? nullptr : lineup.front().get());
  });
}

WarMachines::MechaPtr WarMachines::GetPetData(int32_t group) const {
  for (const Mecha& machine : PetData->list())
    if (machine.id() == group) return PetData.Part(&machine);
  return nullptr;
}

std::vector<WarMachines::MechaPtr> WarMachines::GetAllBattlePet() const {
  std::vector<MechaPtr> lineup;
  for (const Mecha& machine : PetData->list())
    if (machine.battle()) lineup.push_back(PetData.Part(&machine));
  return lineup;
}

int32_t WarMachines::GetCurrMaxBattlePetCount() const { return BattlePetCountAt(Global<Wallet>()->level); }

float WarMachines::GetAllPetAttack() const {
  float attack = 0;
  // Sums over every owned machine, whether or not it is in the lineup.
  for (const Mecha& machine : PetData->list())
    attack += float(Utils::Game::GetPetAtk(machine.id(), machine.star(), machine.level()));
  return attack;
}

// Without machines that an update has removed.
void WarMachines::TakeList(const std::string& json) {
  auto machines = FromJson<MechaList>(json);
  auto& list = *machines.mutable_list();
  // remove_if moves the machines to keep to the front and returns the leftover range, whose
  // beginning is where the erasing starts.
  list.erase(std::ranges::remove_if(list, [](const Mecha& m) { return !GetPetRow(m.id(), 1); }).begin(),
             list.end());
  for (Mecha& machine : *machines.mutable_list()) CompleteChipSlots(machine);
  // Stored last, so that listeners see the list already filtered and with its chip slots
  // completed.
  PetData.Store(machines);
}

// Taken by value because the slots and the lineup flag are adjusted before storing.
void WarMachines::UpdatePetData(Mecha machine) {
  CompleteChipSlots(machine);
  PetData.Change([&](MechaList& all) {
    for (Mecha& stored : *all.mutable_list()) {
      if (stored.id() != machine.id()) continue;
      machine.set_battle(stored.battle());  // only whole lists change the lineup
      stored = machine;
      return;
    }
    *all.add_list() = machine;
  });
}

Task<bool> WarMachines::AskForList(Call call) {
  return AskDone(std::move(call), [this](const std::string& json) { TakeList(json); });
}

Task<WarMachines::MechaPtr> WarMachines::AskForMachine(Call call) {
  const auto answer = co_await Ask<Mecha>(std::move(call));
  if (!answer) co_return nullptr;
  UpdatePetData(*answer);
  // Reads the machine back from the list, so the caller gets the stored state and not the raw
  // answer.
  co_return GetPetData(answer->id());
}

Task<bool> WarMachines::RpcAllMechaData(bool overlay) { return AskForList({"rpc_mecha_info", "", overlay}); }

Task<bool> WarMachines::ReqUnlockMecha(int32_t group) {
  proto::inventory::ReqUnlockMecha request;
  request.set_id(group);
  const bool unlocked = co_await AskForList({"rpc_mecha_unlock", request, true});
  if (unlocked) Report("Mech_get", group);
  co_return unlocked;
}

// The ids are taken by value, as they are needed again for the reports after the co_await.
Task<bool> WarMachines::ReqBattleMecha(IntList groups) {
  proto::inventory::ReqBattleMecha request;
  request.mutable_ids()->Assign(groups.begin(), groups.end());
  const bool fielded = co_await AskForList({"rpc_mecha_battle", request, true});
  if (!fielded) co_return false;
  for (int32_t group : groups) Report("Mech_appear", group);
  co_return true;
}

Task<WarMachines::MechaPtr> WarMachines::ReqUpgradeMecha(int32_t group) {
  proto::inventory::ReqUpgradeMecha request;
  request.set_id(group);
  const MechaPtr machine = co_await AskForMachine({"rpc_mecha_upgrade", request, true});
  // The rank reported here is the new level, while ReqStarUpMecha reports the new star.
  if (machine) Report("Mech_upgrade", group, machine->level());
  co_return machine;
}

Task<WarMachines::MechaPtr> WarMachines::ReqStarUpMecha(int32_t group) {
  proto::inventory::ReqStarUpMecha request;
  request.set_id(group);
  const MechaPtr machine = co_await AskForMachine({"rpc_mecha_star_up", request, true});
  if (machine) Report("Mech_star_up", group, machine->star());
  co_return machine;
}

Task<WarMachines::MechaPtr> WarMachines::ReqSkillUpMecha(int32_t group, int32_t skillGroup) {
  proto::inventory::ReqSkillUpMecha request;
  request.set_id(group);
  request.set_skillid(skillGroup);
  // Nothing is reported for a skill, so the task is returned directly without waiting for it here.
  return AskForMachine({"rpc_mecha_skill_up", request, true});
}
