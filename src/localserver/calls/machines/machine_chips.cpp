// The chips that war machines wear: granting, installing, locking and feeding.
#include "consts.pb.h"
#include "data/machines/machine_rules.h"
#include "inventory.pb.h"
#include "localserver/calls/machines/war_machines.h"
#include "localserver/growth.h"
#include "localserver/records.h"
#include "localserver/wallet.h"
#include "tables/war_machine_tables.h"
#include "util/random.h"

namespace localserver {
namespace {

using namespace proto::inventory;

// Handles the chips of war machines, which live in one map by uid. Wearing a chip is recorded
// twice, as a uid in a slot of the machine's part and as isuse on the chip, and both must agree.
// InstallChip changes the two together, while FreeLostChips rebuilds the flags from the slots.
// Grants, installs and feeding collect the uids they touched and hand them to PushChips at the
// end.
auto& Chips(CallContext& call) { return call.player.Change<Pieces<MechaChip>>().all; }

MechaChip& OwnedChip(CallContext& call, const std::string& uid) {
  // Checking first means that an unknown uid is refused and never added to the map, as operator[]
  // would do.
  Require(Chips(call).contains(uid));
  return Chips(call).at(uid);
}

// A chip that an update of the tables has removed or made for another part comes off its machine, and all
// chips of a machine that is gone are free.
void FreeLostChips(CallContext& call) {
  // All flags are dropped first and set again only for slots that pass the test below, so a chip
  // that no slot names ends up free.
  for (auto& [uid, chip] : Chips(call)) chip.set_isuse(false);
  for (Mecha& machine : *call.player.Change<MechaList>().mutable_list())
    for (auto& [part, slots] : *machine.mutable_parts())
      for (std::string& uid : *slots.mutable_uids()) {
        MechaChip* chip = Find(Chips(call), uid);
        // A missing chip and a chip whose table row is gone both give an empty row, so one test
        // covers them. An empty slot may fail it too, and clearing it changes nothing.
        const auto row = chip ? Utils::Table::Load<DRWarChip>(chip->cid()) : Row<DRWarChip>();
        if (row && row->Part == part && GetPetRow(machine.id(), 1))
          chip->set_isuse(true);
        else
          uid.clear();
      }
}

// A chip that is no longer owned goes out with level 0.
void PushChips(CallContext& call, const StringList& uids, const std::string& reason) {
  TextMap records;
  // Chips are read here and not when they changed, so callers push after their last edit.
  for (const std::string& uid : uids) {
    MechaChip gone;
    gone.set_uid(uid);
    records.Append() = {uid, ToJson(Chips(call).contains(uid) ? Chips(call).at(uid) : gone)};
  }
  PushWithReason(call, proto::consts::MechaChipChange, engine::WriteRecord(records), reason);
}

// Each of the five groups has its own weighted draw. A group whose draw yields nothing adds no
// skill, so a chip can have fewer than five.
void RollSkills(CallContext& call, const DRWarChip& row, MechaChip& chip) {
  for (int32_t group :
       {row.SkillGroup_1, row.SkillGroup_2, row.SkillGroup_3, row.SkillGroup_4, row.SkillGroup_5}) {
    const auto& choices = Utils::Table::Group(&DRWarChipSkill::Group, group);
    // Weights keep the order of the choices, so the drawn index fits both lists: with weights {30,
    // 70}, a drawn 1 means choices[1].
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
    // Chips do not stack: a count of 3 makes three entries, each with its own uid and its own
    // drawn skills.
    for (int32_t i = 0; i < count; ++i) {
      uids.push_back(NewUid(call, Chips(call)));
      MechaChip& chip = Chips(call)[uids.back()];
      chip.set_uid(uids.back());
      chip.set_cid(id);
      chip.set_lvl(1);
      // Experience is a running total from which FeedChip derives the level, so a new chip starts
      // at the total of level 1.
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
  // Demanding different uids also refuses a request where both are empty. An empty `in` only takes
  // a chip off, and an empty `out` fills a free slot.
  Require(in != out && request.slotindex() >= 0 && request.slotindex() < kChipSlotsPerPart);
  Mecha& machine = OwnedMachine(call, request.mechaid());
  const int32_t part = RowOf<DRWarChip>(OwnedChip(call, in.empty() ? out : in).cid()).Part;
  Require(machine.parts().contains(part), errors::ConfigError);
  std::string& slot = *machine.mutable_parts()->at(part).mutable_uids(request.slotindex());
  // The client must name what the slot really holds, so a request based on an outdated view is
  // refused.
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
  // For a slot with "a", `out` "a" and `in` "b", chip a is freed, b is marked and the slot now
  // says "b". The slot is a reference into the machine, so the answer shows it.
  slot = in;
  PushChips(call, changed, "MechaChipInstall");
  return ToJson(machine);
}

std::string LockChip(CallContext& call) {
  const auto request = call.Read<ReqLockMechaChip>();
  MechaChip& chip = OwnedChip(call, request.chipuid());
  // The lock only keeps a chip from being fed to another. It can still be installed or be fed
  // itself.
  chip.set_islock(request.lock());
  return ToJson(chip);
}

std::string FeedChip(CallContext& call) {
  const auto request = call.Read<ReqUpMachaChip>();
  Require(!request.consumeuids().empty());
  MechaChip& chip = OwnedChip(call, request.uid());
  // A chip with no next level is refused before any food is used up.
  Require(bool(GetChipLvRow(chip.lvl() + 1)), errors::TimesMaxLimit);
  StringList changed{chip.uid()};
  for (const std::string& uid : request.consumeuids()) {
    Require(uid != chip.uid());
    const MechaChip& food = OwnedChip(call, uid);
    Require(!food.isuse() && !food.islock(), errors::NotAllowed);
    // Experience above the maximum is lost: at 950 of 1000, food worth 120 leaves 1000. The food's
    // worth is read before its entry is erased, and a uid listed twice is refused the second time
    // because it is gone by then.
    chip.set_exp(std::min(chip.exp() + GetChipFeedExp(food), GetChipMaxNeedExp()));
    Chips(call).erase(uid);
    changed.push_back(uid);
  }
  // The level is worked out once from the final total, so one feeding can climb several levels.
  chip.set_lvl(GetChipLevelByExp(chip.exp()));
  PushChips(call, changed, "MechaChipUpgrade");
  return ToJson(chip);
}

constexpr CallRow kCalls[] = {
    {"rpc_mecha_chip_install", InstallChip},
    {"rpc_mecha_chip_lock", LockChip},
    {"rpc_mecha_chip_upgrade", FeedChip},
};
constexpr StorageRow kStorage[] = {{"MechaChip", ListPieces<MechaChip>}};
constexpr GrantRow kGrants[] = {{1000000, 1099999, GrantChips}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage, .grants = kGrants, .begin = FreeLostChips);

}  // namespace localserver
