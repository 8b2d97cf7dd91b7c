/*
 * Holds the player's chips in chips_ and keeps the "new" marks apart from them, as one JSON record
 * in the settings. Answers, pushes and the full read put chips in through Checked, so the code
 * that sorts or looks up a stored chip uses its table row without a null test. Mark methods read
 * the whole record, alter it and write it back, with no copy held between calls. Putting a chip
 * does not sort the list: the full read, a push and a change of mark call OrderMechaChipList
 * themselves.
 */
#include "data/machines/mecha_chips.h"

#include "data/core/ask_into.h"
#include "data/core/storage_list.h"
#include "engine/services/settings.h"
#include "inventory.pb.h"
#include "protocol/flat_json.h"
#include "tables/war_machine_tables.h"
#include "util/contains.h"
#include "util/debugger.h"

using proto::inventory::ChipPart;
using Utils::Table::Load;

namespace {

constexpr const char* kMarksKey = "MechaChipStateListKey";

struct MechaChipState {
  std::string uid;
  bool isNew = false;
  DESCRIBE(uid, isNew)
};

struct MechaChipStateList {
  std::vector<MechaChipState> list;
  DESCRIBE(list)

  static MechaChipStateList Read() {
    MechaChipStateList marks;
    // With nothing stored, the default is an empty JSON object, which leaves the list empty.
    const std::string json = App::State<engine::Settings>().Get(kMarksKey, "{}");
    Guard("chip marks", [&] { engine::ReadRecord(json, marks); });
    return marks;
  }
  void Write() const { App::State<engine::Settings>().Set(kMarksKey, engine::WriteRecord(*this)); }

  // The result points into list, so a change made through it is saved by Write; adding or erasing
  // marks can invalidate it.
  MechaChipState* Find(const std::string& uid) { return FindIn(list, uid, &MechaChipState::uid); }
};

// Throws for a chip without a table row, which is then skipped.
MechaChips::MechaChipPtr Checked(const MechaChips::MechaChip& chip) {
  if (!Load<DRWarChip>(chip.cid())) throw Missing("DRWarChip " + std::to_string(chip.cid()));
  return std::make_shared<const MechaChips::MechaChip>(chip);
}

}  // namespace

void MechaChips::OrderMechaChipList() {
  // The marks are collected once before sorting, so that the settings are not read again for each
  // comparison.
  std::set<std::string> fresh;
  for (const auto& mark : MechaChipStateList::Read().list)
    if (mark.isNew) fresh.insert(mark.uid);
  chips_.SortBy([&](const MechaChip& chip) {
    const auto row = Load<DRWarChip>(chip.cid());
    // Smaller tuples come first and false sorts before true. A new chip of level 1 gives (false,
    // -1) and stands before an old one of level 5 with (true, -5), which in turn precedes an old
    // one of level 3.
    return std::tuple(!fresh.contains(chip.uid()), -chip.lvl(), row->Type, row->Part);
  });
}

std::vector<MechaChips::MechaChipPtr> MechaChips::MechaChipList() const { return chips_.List(); }

bool MechaChips::GetMechaChipState(const std::string& uid) {
  auto marks = MechaChipStateList::Read();
  const MechaChipState* mark = marks.Find(uid);
  return mark && mark->isNew;
}

void MechaChips::SetMechaChipState(const std::string& uid, bool isNew) {
  auto marks = MechaChipStateList::Read();
  // A chip without a mark gets none here; GetMechaChipState reads such a chip as not new.
  if (MechaChipState* mark = marks.Find(uid)) mark->isNew = isNew;
  marks.Write();
  OrderMechaChipList();
  Changed.Raise();
}

void MechaChips::AddMechaChip(const std::string& uid) {
  auto marks = MechaChipStateList::Read();
  // An existing mark is left alone, so a chip already seen does not become new again.
  if (!marks.Find(uid)) marks.list.push_back({uid, true});
  marks.Write();
}

void MechaChips::DeleteMechaChip(const std::string& uid) {
  auto marks = MechaChipStateList::Read();
  std::erase_if(marks.list, [&](const MechaChipState& mark) { return mark.uid == uid; });
  marks.Write();
}

Shared<const ChipPart> MechaChips::GetChipPart(int32_t group, const std::string& uid) const {
  const auto chip = FindChip(uid);
  const auto machine = Global<WarMachines>().GetPetData(group);
  if (!chip || !machine) return nullptr;
  // The chip's table row names its part, and only that part of the machine is searched for.
  return Global<WarMachines>().PetData.Part(Find(machine->parts(), Load<DRWarChip>(chip->cid())->Part));
}

// Returns the first slot whose text equals content. With uids "a" and "b", content "b" gives 1. A
// null part ends the loop before its first step and so gives -1.
int32_t MechaChips::FindSlot(int32_t group, const std::string& uid, const std::string& content) const {
  const auto part = GetChipPart(group, uid);
  for (int32_t slot = 0; part && slot < part->uids_size(); ++slot)
    if (part->uids(slot) == content) return slot;
  return -1;
}

int32_t MechaChips::GetEmptySlot(int32_t group, const std::string& uid) const {
  return FindSlot(group, uid, "");
}

int32_t MechaChips::GetChipEquipSlot(int32_t group, const std::string& uid) const {
  // The uid serves twice: it picks the part that the chip fits and is the text to look for in it.
  return FindSlot(group, uid, uid);
}

Task<WarMachines::MechaPtr> MechaChips::ReqInstallChip(int32_t group, std::string useChipUid,
                                                       std::string unuseChipUid, int32_t slotIndex) {
  proto::inventory::ReqInstallChip request;
  request.set_usechipuid(useChipUid);
  request.set_unusechipuid(unuseChipUid);
  request.set_mechaid(group);
  request.set_slotindex(slotIndex);
  const auto machine = co_await Ask<Mecha>({"rpc_mecha_chip_install", request, true});
  if (!machine) co_return nullptr;
  // Taken off before put on, so a uid passed as both ends up worn. A uid that is not held is
  // skipped by SetWorn.
  SetWorn(unuseChipUid, false);
  SetWorn(useChipUid, true);
  Global<WarMachines>().UpdatePetData(*machine);
  // The stored machine is returned rather than the answer, because UpdatePetData completes the
  // chip slots and keeps the stored lineup flag.
  co_return Global<WarMachines>().GetPetData(machine->id());
}

void MechaChips::SetWorn(const std::string& uid, bool worn) {
  const auto stored = FindChip(uid);
  if (!stored) return;
  // Stored chips are shared and const, so the flag is set on a copy, which then replaces the
  // stored object. Holders of the old pointer keep the old values.
  MechaChip chip = *stored;
  chip.set_isuse(worn);
  UpdateChipData(chip);
}

Task<bool> MechaChips::ReqLockMechaChip(std::string uid, bool lock) {
  proto::inventory::ReqLockMechaChip request;
  request.set_chipuid(uid);
  request.set_lock(lock);
  return AskDone({"rpc_mecha_chip_lock", request, true},
                 [this](const std::string& json) { UpdateChipData(FromJson<MechaChip>(json)); });
}

Task<MechaChips::MechaChipPtr> MechaChips::ReqUpMachaChip(std::string uid, StringList consumeUids) {
  proto::inventory::ReqUpMachaChip request;
  request.set_uid(uid);
  request.mutable_consumeuids()->Assign(consumeUids.begin(), consumeUids.end());
  const MechaChipPtr raised = co_await AskShared<MechaChip>({"rpc_mecha_chip_upgrade", request, true});
  if (!raised) co_return nullptr;
  // The consumed chips go only after the server has answered, and before UpdateChipData raises
  // Changed, so listeners no longer find them.
  for (const std::string& consumed : consumeUids) chips_.Remove(consumed);
  UpdateChipData(*raised);
  co_return raised;
}

void MechaChips::UpdateChipData(const MechaChip& chip) {
  // Checked runs before Put, so a chip without a table row throws and leaves the stored one as it
  // was.
  chips_.Put(chip.uid(), Checked(chip));
  Changed.Raise();
}

Task<int32_t> MechaChips::RpcAllMechaChip() {
  chips_.BeginRead();
  // Chips are gathered in a separate map, which the callback shares, and handed to chips_ in one
  // step when the reading has finished.
  const auto stored = std::make_shared<HeldPieces<const MechaChip>::Map>();
  auto reading = ReadCollection("MechaChip", [stored](const std::string& value) {
    const auto chip = Checked(FromJson<MechaChip>(value));
    stored->Set(chip->uid(), chip);
  });
  co_await reading;
  chips_.EndRead(std::move(*stored));
  OrderMechaChipList();
  Changed.Raise();
  co_return int32_t(chips_.All().size());
}

void MechaChips::UodateMechaChipData(const std::string& content) {
  Utils::Debugger::Log("UodateMechaChipData->content: " + content);
  for (const std::string& entries : PushMessages(PushForm::Content, content))
    for (const auto& [uid, json] : ReadTexts(entries))
      Guard("pushed chip", [&] { TakePushed(uid, FromJson<MechaChip>(json)); });
  OrderMechaChipList();
  Changed.Raise();
}

// A chip of level 0 is gone.
void MechaChips::TakePushed(const std::string& uid, const MechaChip& chip) {
  if (chip.lvl() == 0 && chips_.Remove(uid)) DeleteMechaChip(uid);
  if (chip.lvl() <= 0) return;
  // Must be asked before Put, after which the chip would always be found. Only a chip not held
  // before gets a mark; an update of a known one does not.
  const bool is_new = !FindChip(uid);
  chips_.Put(uid, Checked(chip));
  if (is_new) AddMechaChip(uid);
}
