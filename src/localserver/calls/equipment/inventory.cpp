/*
 * Applies one call's edits directly to the player's stored pieces and keeps a note of each uid it
 * touched. Get() refuses an unknown uid, and Change(), Add() and Remove() go through it before
 * they note or erase anything. Finish() turns the notes into a single push and then measures the
 * whole inventory for the tasks, so it has to come after the last edit.
 */
#include "localserver/calls/equipment/inventory.h"

#include "consts.pb.h"
#include "framework/constants.h"
#include "localserver/growth.h"
#include "localserver/tasks.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "task.pb.h"

namespace localserver {
namespace {

struct Summary {
  int32_t count = 0, lowest = INT32_MAX, highest = 0, sum = 0;

  void Add(int32_t value) {
    ++count;
    lowest = std::min(lowest, value);
    highest = std::max(highest, value);
    sum += value;
  }
  // An incomplete set counts as 0, which ReportToTasks() leaves out, so a few strong pieces cannot
  // pass for a full set.
  int32_t LowestOfFullSet() const { return count >= Const::MaxEquipAmount ? lowest : 0; }
};

}  // namespace

Inventory::Inventory(CallContext& call, std::string reason)
    : call_(call), reason_(std::move(reason)), all_(call.player.Change<Pieces<Piece>>().all) {}

const Inventory::Piece& Inventory::Get(const std::string& uid) const {
  Require(all_.contains(uid));
  return all_.at(uid);
}

Inventory::Piece& Inventory::Change(const std::string& uid) {
  // Only the uid and table id are noted here. Finish() reads the piece itself later, so edits made
  // through the returned reference still reach the push.
  changed_.Set(uid, Get(uid).cid());
  return all_.at(uid);
}

Inventory::Piece& Inventory::Add(int32_t id) {
  const std::string uid = NewUid(call_, all_);
  Piece& piece = all_[uid];
  piece.set_uid(uid);
  piece.set_cid(id);
  piece.set_lvl(1);
  // The cid has to be set by now, because Change() copies it into changed_.
  return Change(uid);
}

void Inventory::Remove(const std::string& uid) {
  // Noted before the erase, since Finish() can describe a removed piece only from this id.
  changed_.Set(uid, Get(uid).cid());
  all_.erase(uid);
}

void Inventory::Finish() {
  // Without an edit there is neither a push nor a task report.
  if (changed_.empty()) return;
  TextMap records;
  for (const auto& [uid, id] : changed_) {
    Piece gone;  // level 0
    gone.set_uid(uid);
    gone.set_cid(id);
    records.Append() = {uid, ToJson(all_.contains(uid) ? all_.at(uid) : gone)};
  }
  PushWithReason(call_, proto::consts::EquipUpdate, engine::WriteRecord(records), reason_);
  ReportToTasks();
}

void Inventory::ReportToTasks() {
  using Utils::Table::Load;
  Summary levels, qualities, worn_levels, worn_qualities, relics, worn_relics, worn_chips;
  // Goes over the unchanged pieces too, because the standings are maxima, minima and sums over
  // everything owned or worn.
  for (const auto& [uid, piece] : all_) {
    const bool worn = piece.use() != 0;
    if (const auto equip = Load<DREquipment>(piece.cid())) {
      levels.Add(piece.lvl());
      qualities.Add(equip->Quality);
      if (worn) worn_levels.Add(piece.lvl());
      if (worn) worn_qualities.Add(equip->Quality);
    } else if (const auto relic = Load<DRAccessory>(piece.cid())) {
      relics.Add(relic->Quality);
      if (worn) worn_relics.Add(relic->Quality);
    } else if (const auto chip = Load<DRChip>(piece.cid()); chip && worn) {
      worn_chips.Add(chip->Quality);
    }
  }
  using namespace proto::task;
  const std::pair<TaskMainType, int32_t> standings[] = {
      {EquipMaxLevel, levels.highest},
      {GetEquipMaxQuality, qualities.highest},
      {UseEquipMaxLevel, worn_levels.highest},
      {UseEquipLvTotal, worn_levels.sum},
      {UseEAllquipLevel, worn_levels.LowestOfFullSet()},
      {UseEquipMaxQuality, worn_qualities.highest},
      {UseAllEquipMaxQuality, worn_qualities.LowestOfFullSet()},
      {GetRelicsQuality, relics.highest},
      {UseAllRelicsQuality, worn_relics.LowestOfFullSet()},
      {UseAllChipQuality, worn_chips.LowestOfFullSet()},
  };
  // A standing of 0 means that there is no such piece or no full set.
  for (const auto& [what, value] : standings)
    if (value > 0) RaiseTasks(call_, what, value);
}

}  // namespace localserver
