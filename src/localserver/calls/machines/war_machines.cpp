// War machines and the chips that they wear.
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
#include "util/random.h"

namespace localserver {
namespace {

using namespace proto::inventory;

auto& Machines(CallContext& call) { return *call.player.Change<MechaList>().mutable_list(); }

Mecha* FindMachine(CallContext& call, int32_t group) {
  const auto found = std::ranges::find(Machines(call), group, &Mecha::id);
  return found == Machines(call).end() ? nullptr : &*found;
}

Mecha& OwnedMachine(CallContext& call, int32_t group) {
  Mecha* machine = FindMachine(call, group);
  Require(machine);
  return *machine;
}

// Each star brings its skill, at level 1 unless an earlier star had it too.
void AddStar(Mecha& machine) {
  machine.set_star(machine.star() + 1);
  const int32_t skill = GetPetRow(machine.id(), machine.star())->SkillGroup;
  if (skill > 0) machine.mutable_skillinfo()->insert({skill, 1});
}

void AddMachine(CallContext& call, int32_t group) {
  Mecha& machine = *Machines(call).Add();
  machine.set_id(group);
  machine.set_level(1);
  AddStar(machine);
  CompleteChipSlots(machine);
}

void ReportLevels(CallContext& call) {
  int64_t total = 0;
  for (const Mecha& machine : Machines(call)) total += machine.level();
  RaiseTasks(call, proto::task::PetLvTotal, total);
}

// A new player owns one machine, which he fields himself.
void Begin(CallContext& call) {
  const int32_t group = Const::GetTableConst(proto::consts::AccountInitItemMecha);
  if (GetPetRow(group, 1) && !call.player.Has<MechaList>()) AddMachine(call, group);
}

std::string Unlock(CallContext& call) {
  const int32_t group = call.Read<ReqUnlockMecha>().id();
  Require(bool(GetPetRow(group, 1)));
  Require(!FindMachine(call, group), errors::AlreadyRecieved);
  PayStep(call, MachineStarUpPrice(group, 0), "MechaUnlock");
  AddMachine(call, group);
  ReportLevels(call);
  return Record<MechaList>(call);
}

std::string SetLineup(CallContext& call) {
  const auto request = call.Read<ReqBattleMecha>();
  RequireDistinct(request.ids());
  Require(request.ids_size() <= BattlePetCountAt(PlayerLevel(call)), errors::TimesMaxLimit);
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
  Require(level > 0, errors::PreNotFinish);
  PayStep(call, MachineSkillUpPrice(request.skillid(), level), "MechaSkillUp");
  (*machine.mutable_skillinfo())[request.skillid()] = level + 1;
  return ToJson(machine);
}

// ---- chips

auto& Chips(CallContext& call) { return call.player.Change<Pieces<MechaChip>>().all; }

MechaChip& OwnedChip(CallContext& call, const std::string& uid) {
  Require(Chips(call).contains(uid));
  return Chips(call).at(uid);
}

// A chip that is no longer owned goes out with level 0.
void PushChips(CallContext& call, const StringList& uids, const std::string& reason) {
  TextMap records;
  for (const std::string& uid : uids) {
    MechaChip gone;
    gone.set_uid(uid);
    records.Append() = {uid, ToJson(Chips(call).contains(uid) ? Chips(call).at(uid) : gone)};
  }
  PushWithReason(call, proto::consts::MechaChipChange, engine::WriteRecord(records), reason);
}

void RollSkills(CallContext& call, const DRWarChip& row, MechaChip& chip) {
  for (int32_t group :
       {row.SkillGroup_1, row.SkillGroup_2, row.SkillGroup_3, row.SkillGroup_4, row.SkillGroup_5}) {
    const auto& choices = Utils::Table::Group(&DRWarChipSkill::Group, group);
    IntList weights;
    for (const auto* choice : choices) weights.push_back(choice->Weight);
    if (const auto drawn = Utils::RandomWeight(weights, call.random))
      chip.add_skills(choices[*drawn]->SkillValueId);
  }
}

void GrantChips(CallContext& call, const IntMap& items, const std::string& reason) {
  StringList uids;
  for (const auto& [id, count] : items) {
    const DRWarChip& row = RowOf<DRWarChip>(id, errors::ConfigError);
    RequirePieceCount(count);
    for (int32_t i = 0; i < count; ++i) {
      uids.push_back(NewUid(call, Chips(call)));
      MechaChip& chip = Chips(call)[uids.back()];
      chip.set_uid(uids.back());
      chip.set_cid(id);
      chip.set_lvl(1);
      chip.set_exp(GetChipExpForLevel(1));
      RollSkills(call, row, chip);
    }
  }
  PushChips(call, uids, reason);
}

// The answer names one machine only, so a chip must come off another machine before it can be installed.
std::string InstallChip(CallContext& call) {
  const auto request = call.Read<ReqInstallChip>();
  const std::string& in = request.usechipuid();
  const std::string& out = request.unusechipuid();
  Require(in != out && request.slotindex() >= 0 && request.slotindex() < kChipSlotsPerPart);
  Mecha& machine = OwnedMachine(call, request.mechaid());
  const int32_t part = RowOf<DRWarChip>(OwnedChip(call, in.empty() ? out : in).cid()).Part;
  Require(machine.parts().contains(part), errors::ConfigError);
  std::string& slot = *machine.mutable_parts()->at(part).mutable_uids(request.slotindex());
  Require(slot == out);

  StringList changed;
  if (!out.empty()) {
    OwnedChip(call, out).set_isuse(false);
    changed.push_back(out);
  }
  if (!in.empty()) {
    Require(!OwnedChip(call, in).isuse(), errors::NotAllowed);
    OwnedChip(call, in).set_isuse(true);
    changed.push_back(in);
  }
  slot = in;
  PushChips(call, changed, "MechaChipInstall");
  return ToJson(machine);
}

std::string LockChip(CallContext& call) {
  const auto request = call.Read<ReqLockMechaChip>();
  MechaChip& chip = OwnedChip(call, request.chipuid());
  chip.set_islock(request.lock());
  return ToJson(chip);
}

std::string FeedChip(CallContext& call) {
  const auto request = call.Read<ReqUpMachaChip>();
  Require(!request.consumeuids().empty());
  MechaChip& chip = OwnedChip(call, request.uid());
  Require(bool(GetChipLvRow(chip.lvl() + 1)), errors::TimesMaxLimit);
  StringList changed{chip.uid()};
  for (const std::string& uid : request.consumeuids()) {
    Require(uid != chip.uid());
    const MechaChip& food = OwnedChip(call, uid);
    Require(!food.isuse() && !food.islock(), errors::NotAllowed);
    chip.set_exp(std::min(chip.exp() + GetChipFeedExp(food), GetChipMaxNeedExp()));
    Chips(call).erase(uid);
    changed.push_back(uid);
  }
  chip.set_lvl(GetChipLevelByExp(chip.exp()));
  PushChips(call, changed, "MechaChipUpgrade");
  return ToJson(chip);
}

constexpr CallRow kCalls[] = {
    {"rpc_mecha_info", Record<MechaList>},   {"rpc_mecha_unlock", Unlock},
    {"rpc_mecha_battle", SetLineup},         {"rpc_mecha_upgrade", LevelUp},
    {"rpc_mecha_star_up", StarUp},           {"rpc_mecha_skill_up", SkillUp},
    {"rpc_mecha_chip_install", InstallChip}, {"rpc_mecha_chip_lock", LockChip},
    {"rpc_mecha_chip_upgrade", FeedChip},
};
constexpr StorageRow kStorage[] = {{"MechaChip", ListPieces<MechaChip>}};
constexpr GrantRow kGrants[] = {{1000000, 1099999, GrantChips}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage, .grants = kGrants, .begin = Begin, .early = true);

}  // namespace localserver
