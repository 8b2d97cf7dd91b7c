// War machines: unlocking, the lineup, levels, stars and skills. Their chips are in machine_chips.cpp.
#include "localserver/calls/machines/war_machines.h"

#include "consts.pb.h"
#include "data/machines/machine_rules.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "localserver/growth.h"
#include "localserver/records.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/war_machine_tables.h"
#include "task.pb.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::inventory;

// Keeps the player's war machines in one list, where each is found by its group id, and handles
// unlocking, the lineup and upgrades. Paid actions keep one order: check the machine, pay the
// price for its present state, then change it. The total of all levels is reported to the tasks
// whenever an unlock or a level-up changes it. The chip handlers reach the machines through
// OwnedMachine.
auto& Machines(CallContext& call) { return *call.player.Change<MechaList>().mutable_list(); }

Mecha* FindMachine(CallContext& call, int32_t group) { return FindIn(Machines(call), group, &Mecha::id); }

// Each star brings its skill, at level 1 unless an earlier star had it too.
void AddStar(Mecha& machine) {
  // The star goes up first because the row is looked up by the new star. That row must exist, and
  // both callers of AddMachine check the one for star 1.
  machine.set_star(machine.star() + 1);
  const int32_t skill = GetPetRow(machine.id(), machine.star())->SkillGroup;
  // Insert leaves an existing key alone, so a skill already at level 3 stays there, where an
  // assignment would set it back to 1.
  if (skill > 0) machine.mutable_skillinfo()->insert({skill, 1});
}

void AddMachine(CallContext& call, int32_t group) {
  Mecha& machine = *Machines(call).Add();
  machine.set_id(group);
  machine.set_level(1);
  // A new machine has star 0, and this makes it 1 and brings the first skill. The id must be set
  // by now, as AddStar reads it.
  AddStar(machine);
  CompleteChipSlots(machine);
}

void ReportLevels(CallContext& call) {
  int64_t total = 0;
  // Tasks get the sum and not the single level: machines at 3 and 5 report 8.
  for (const Mecha& machine : Machines(call)) total += machine.level();
  RaiseTasks(call, proto::task::PetLvTotal, total);
}

// A new player owns one machine, which he fields himself.
void Begin(CallContext& call) {
  const int32_t group = Const::GetTableConst(proto::consts::AccountInitItemMecha);
  // The check for an existing list keeps a returning player from getting the machine again.
  if (GetPetRow(group, 1) && !call.player.Has<MechaList>()) AddMachine(call, group);
}

std::string Unlock(CallContext& call) {
  const int32_t group = call.Read<ReqUnlockMecha>().id();
  Require(bool(GetPetRow(group, 1)));
  Require(!FindMachine(call, group), errors::AlreadyRecieved);
  // Unlocking is priced as the step from star 0 to star 1, and it comes after the check for a
  // machine already owned.
  PayStep(call, MachineStarUpPrice(group, 0), "MechaUnlock");
  AddMachine(call, group);
  ReportLevels(call);
  return Record<MechaList>(call);
}

std::string SetLineup(CallContext& call) {
  const auto request = call.Read<ReqBattleMecha>();
  RequireDistinct(request.ids());
  Require(request.ids_size() <= BattlePetCountAt(PlayerLevel(call)), errors::TimesMaxLimit);
  // The request is the whole new lineup, so all machines step down first. An empty list leaves
  // none fielded.
  for (Mecha& machine : Machines(call)) machine.set_battle(false);
  for (int32_t group : request.ids()) OwnedMachine(call, group).set_battle(true);
  return Record<MechaList>(call);
}

std::string LevelUp(CallContext& call) {
  Mecha& machine = OwnedMachine(call, call.Read<ReqUpgradeMecha>().id());
  PayStep(call, MachineLevelUpPrice(machine.id(), machine.level()), "MechaUpgrade");
  machine.set_level(machine.level() + 1);
  ReportLevels(call);
  return ToJson(machine);
}

std::string StarUp(CallContext& call) {
  Mecha& machine = OwnedMachine(call, call.Read<ReqStarUpMecha>().id());
  PayStep(call, MachineStarUpPrice(machine.id(), machine.star()), "MechaStarUp");
  AddStar(machine);
  return ToJson(machine);
}

std::string SkillUp(CallContext& call) {
  const auto request = call.Read<ReqSkillUpMecha>();
  Mecha& machine = OwnedMachine(call, request.id());
  const int32_t level = GetPetSkillLevel(machine, request.skillid());
  // Only a skill that already has a level goes on, so the assignment below raises skills but never
  // adds one.
  Require(level > 0, errors::PreNotFinish);
  PayStep(call, MachineSkillUpPrice(request.skillid(), level), "MechaSkillUp");
  (*machine.mutable_skillinfo())[request.skillid()] = level + 1;
  return ToJson(machine);
}

constexpr CallRow kCalls[] = {
    {"rpc_mecha_info", Record<MechaList>}, {"rpc_mecha_unlock", Unlock},  {"rpc_mecha_battle", SetLineup},
    {"rpc_mecha_upgrade", LevelUp},        {"rpc_mecha_star_up", StarUp}, {"rpc_mecha_skill_up", SkillUp},
};

}  // namespace

Mecha& OwnedMachine(CallContext& call, int32_t group) {
  Mecha* machine = FindMachine(call, group);
  Require(machine);
  return *machine;
}

SERVER_GROUP(.calls = kCalls, .begin = Begin, .early = true);

}  // namespace localserver
