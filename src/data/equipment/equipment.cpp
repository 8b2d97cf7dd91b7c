// The inventory: queries, the login read and the push. The requests are in equipment_operations.cpp.
#include "data/equipment/equipment.h"

#include "data/core/ask.h"
#include "data/core/storage_list.h"
#include "data/equipment/hero_chips.h"
#include "data/player/analytics_events.h"
#include "data/player/analytics_milestones.h"
#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "data/player/wallet.h"
#include "inventory.pb.h"
#include "protocol/flat_json.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "util/contains.h"
#include "util/debugger.h"
#include "util/item_kind.h"

using Const::TableDefine::OpenFuncCondition;
using Const::TableDefine::Quality;
using Const::TableDefine::TableType;
using proto::inventory::InventoryEquip;

// The models built from one read or one push, by uid. In a push the removed pieces are in here
// too, so that listeners learn which ones went.
struct Equipment::Changes {
  HeldPieces<EquipModel>::Map equips;
  HeldPieces<AccessoryModel>::Map accessories;
  HeldPieces<ChipModel>::Map chips;
  bool equip_stored = false;  // added or changed, as opposed to removed
};

namespace {

// Builds the record's model and files it under its uid.
template <class Piece>
const Shared<Piece>& AddModel(engine::OrderedMap<std::string, Shared<Piece>>& to,
                              const InventoryEquip& record) {
  auto piece = std::make_shared<Piece>(record);
  // A uid that comes twice keeps the model of its later record.
  return to[record.uid()] = std::move(piece);
}

// A pushed record of level 0 is a piece that is gone.
template <class Piece>
void Apply(HeldPieces<Piece>& pieces, const InventoryEquip& record, Shared<Piece> piece) {
  if (record.lvl() == 0) {
    pieces.Remove(record.uid());
    return;
  }
  // This test must come before Put, after which every uid would be found. A piece already held
  // keeps the event type that the request has set, such as Wear or LevelUp.
  if (!pieces.Find(record.uid())) ShuShuEvent::SetEquipEventType(ShuShuEvent::EquipUpdateType::Gain);
  pieces.Put(record.uid(), std::move(piece));
}

}  // namespace

void Equipment::Start() {
  Global<Wallet>().ItemChangeUpdate.Add(Owner(*this), [this](auto&) {
    // The exchange clears the flag that AfterLevelUp sets, so one level-up refreshes the screens
    // at the first wallet change after it and later changes do not repeat that.
    if (std::exchange(Global<GameSession>().gameData->IsEquipUp, false)) UpdateUIEquipWearData.Raise();
  });
}

std::vector<EquipPtr> Equipment::GetWearAllEquipData() const { return Equips.Where(&EquipModel::IsEquip); }

std::vector<EquipPtr> Equipment::GetNoWearAllEquipData() const {
  return Equips.Where(std::not_fn(&EquipModel::IsEquip));
}

std::vector<EquipPtr> Equipment::GetAllPartEquipData(EquipPart part) const {
  return Equips.Where([&](const EquipModel& piece) { return EquipPart(piece.Table->Part) == part; });
}

EquipPtr Equipment::GetWearPartEquipData(EquipPart part) const {
  EquipPtr worn;
  // Should two pieces of the part both count as worn, the later one in list order is returned.
  for (const auto& piece : GetAllPartEquipData(part))
    if (piece->IsEquip()) worn = piece;
  return worn;
}

EquipPtr Equipment::GetEquipment(int32_t id) const {
  return Equips.First([&](const EquipModel& piece) { return piece.Table->Id == id; });
}

EquipPtr Equipment::GetMinEquip() const {
  const auto worn = GetWearAllEquipData();
  // Pairs compare the level first and the quality only on a tie, so level 2 with quality 5 is
  // weaker than level 3 with quality 1. With nothing worn, the search returns the end and the
  // result is null.
  const auto weakest = std::ranges::min_element(worn, {}, [](const EquipPtr& piece) {
    return std::pair(piece->Table->EquipLevel, piece->Table->Quality);
  });
  return weakest == worn.end() ? nullptr : *weakest;
}

Row<DREquipQualitySets> Equipment::GetQualitySet() const {
  const EquipPtr weakest = GetMinEquip();
  if (!weakest) return {};
  // Level and quality must both match exactly; a weakest piece for which the table has no such row
  // gives a null row.
  return Utils::Table::FindItem<DREquipQualitySets>([&](const DREquipQualitySets& set) {
    return set.EquipLevel == weakest->Table->EquipLevel && set.Quality == weakest->Table->Quality;
  });
}

std::vector<AccessoryPtr> Equipment::GetAllAccessoryEquipList() const {
  return Accessories.Where(&AccessoryModel::IsEquip);
}

std::vector<AccessoryPtr> Equipment::GetAccessoryEquipList(int32_t type) const {
  return WearableAccessories(type, nullptr);
}

std::vector<AccessoryPtr> Equipment::GetAccessoryReplaceList(const AccessoryModel& model) const {
  return WearableAccessories(model.Table->Type, &model);
}

// Two accessories of one type and group are never worn together.
std::vector<AccessoryPtr> Equipment::WearableAccessories(int32_t type, const AccessoryModel* leaving) const {
  std::set<int32_t> worn_groups;
  // The groups of the other worn pieces of this type are barred, which also keeps those pieces
  // themselves out of the result. The leaving piece does not bar its own group: with groups 1 and
  // 2 worn and the piece of group 1 leaving, only group 2 is barred, and the leaving piece is
  // itself in the result.
  for (const auto& worn : GetAllAccessoryEquipList())
    if (worn->Table->Type == type && (!leaving || worn->uid != leaving->uid))
      worn_groups.insert(worn->Table->Group);
  return Accessories.Where([&](const AccessoryModel& piece) {
    return piece.Table->Type == type && !worn_groups.contains(piece.Table->Group);
  });
}

AccessoryPtr Equipment::GetWeaponAccessory(int32_t weaponId) const {
  return Accessories.First([&](const AccessoryModel& piece) {
    return piece.IsEquip() && Quality(piece.Table->Quality) >= Quality::Purple &&
           Contains(piece.Table->WeaponID, weaponId);
  });
}

AccessoryPtr Equipment::GetSlotAccessory(int32_t slot) const {
  return Accessories.First([&](const AccessoryModel& piece) { return piece.EquipIndex == slot; });
}

AccessoryPtr Equipment::GetAccessory(int32_t id) const {
  return Accessories.First([&](const AccessoryModel& piece) { return piece.Table->Id == id; });
}

void Equipment::UpdateEquipAndAccList(TableType kind) {
  if (kind == TableType::Equip) EquipListUpdate.Raise({});
  if (kind == TableType::Accessory) AccessoryListUpdate.Raise({});
}

Task<int32_t> Equipment::InventoryEquipStorageRead() {
  Equips.BeginRead();
  Accessories.BeginRead();
  Global<HeroChips>().Chips.BeginRead();
  // The callback shares ownership of the maps, so they live as long as either it or this coroutine
  // needs them. The models gather here and reach the lists only once the whole collection has been
  // read.
  const auto stored = std::make_shared<Changes>();
  auto reading = ReadCollection("InventoryEquip", [stored](const std::string& value) {
    const auto record = FromJson<InventoryEquip>(value);
    const TableType kind = Utils::Game::GetItemType(record.cid());
    if (kind == TableType::Equip) AddModel(stored->equips, record);
    if (kind == TableType::Accessory) AddModel(stored->accessories, record);
    if (kind == TableType::Chip) AddModel(stored->chips, record);
  });
  co_await reading;

  // After a reconnect the lists may also have become empty.
  auto take = [](auto& pieces, auto& read) {
    // The old state must be noted before EndRead changes the list. A list that had pieces and is
    // now empty still raises its event; one that was empty and stays so raises none.
    const bool had_any = !pieces.All().empty();
    pieces.EndRead(std::move(read));
    return had_any || !pieces.All().empty();
  };
  if (take(Equips, stored->equips)) EquipListUpdate.Raise({});
  if (take(Accessories, stored->accessories)) AccessoryListUpdate.Raise({});
  if (take(Global<HeroChips>().Chips, stored->chips)) Global<HeroChips>().ChipListUpdate.Raise();
  // The function checks wait until the lists have taken in the read pieces.
  Global<Functions>().CheckOpenFunc(OpenFuncCondition::GetEquipment);
  Global<Functions>().CheckOpenFunc(OpenFuncCondition::GetAccessory);
  co_return int32_t(Equips.All().size());
}

Task<> Equipment::InitInventoryEquip() {
  try {
    co_await InventoryEquipStorageRead();
  } catch (const std::exception&) {
    ProcessServerException({"InventoryEquipStorageRead"}, std::current_exception());
  }
}

void Equipment::updateEquip(const std::string& content) {
  Utils::Debugger::Log("updateEquip->content: " + content);
  const std::string reason = ReadTexts(content).Get("sence");
  // The records are applied one by one, each within its own Guard, and what they changed is
  // gathered. The events follow after the last record, so a listener sees the lists with the whole
  // push applied.
  Changes changes;
  for (const std::string& json : PushMessages(PushForm::Records, content))
    Guard("pushed piece", [&] { TakePushed(FromJson<InventoryEquip>(json), reason, changes); });

  // While IsAutoSyn is set, only the two list events are held back. The function checks,
  // EquipUIUpdateEvent and the chip event still go out.
  const bool announce = !Global<GameSession>().gameData->IsAutoSyn;
  if (!changes.equips.empty()) {
    Global<Functions>().CheckOpenFunc(OpenFuncCondition::GetEquipment);
    if (announce) EquipListUpdate.Raise(changes.equips);
    // A push that only removes pieces raises the list event but not this one.
    if (changes.equip_stored) EquipUIUpdateEvent.Raise(true);
  }
  if (!changes.accessories.empty()) {
    Global<Functions>().CheckOpenFunc(OpenFuncCondition::GetAccessory);
    if (announce) AccessoryListUpdate.Raise(changes.accessories);
  }
  if (!changes.chips.empty()) Global<HeroChips>().ChipListUpdate.Raise();
}

void Equipment::TakePushed(const InventoryEquip& record, const std::string& reason, Changes& changes) {
  switch (Utils::Game::GetItemType(record.cid())) {
    case TableType::Equip: {
      // The model is built and filed in the changes even for a removed piece, because the events
      // and the analytics call below still need it after Apply has dropped the uid from the list.
      const EquipPtr piece = AddModel(changes.equips, record);
      Apply(Equips, record, piece);
      MDEvent_Equipment(*piece->Table, piece->Level, {piece->Hp(), piece->Atk()}, reason);
      // A removal is reported by the call above, with its reason, but must not count as a stored
      // piece or as new equipment.
      if (record.lvl() == 0) break;
      changes.equip_stored = true;
      AFMD_NewUserEquipment(*piece->Table, piece->IsEquip());
      break;
    }
    case TableType::Accessory: {
      const AccessoryPtr piece = AddModel(changes.accessories, record);
      Apply(Accessories, record, piece);
      MDEvent_holyRelic(*piece->Table, {piece->Hp(), piece->Atk()}, reason);
      break;
    }
    case TableType::Chip:
      // The list and the changes share one chip model. Chips send no analytics from here.
      Apply(Global<HeroChips>().Chips, record, AddModel(changes.chips, record));
      break;
    default:
      break;
  }
}
