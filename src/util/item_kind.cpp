/*
 * Sorts item ids by number alone: RangeOf walks kRanges downwards and takes the first entry whose
 * first id is not above the given one. GetItemType returns that entry's kind, while IsMissing and
 * GetItemQuality go on through its function pointers, which load the row from the matching table.
 * The last two functions sort task and item types without any table.
 */
#include "util/item_kind.h"

#include "framework/enumerations/activities.h"
#include "framework/enumerations/items.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/pet_tables.h"
#include "tables/war_machine_tables.h"
#include "util/contains.h"
#include "util/table.h"

using Const::TableDefine::TableType;

namespace {

// Makes a plain function for each table and column, so that one array can point to tables with
// different row types.
template <class T, int32_t T::* column>
int32_t Read(int32_t id) {
  const auto row = Utils::Table::Load<T>(id);
  return row ? (*row).*column : 0;
}

template <class T>
bool Has(int32_t id) {
  return bool(Utils::Table::Load<T>(id));
}

struct Range {
  TableType kind;  // its first id
  bool (*has)(int32_t id);
  int32_t (*quality)(int32_t id);  // may be empty
};
// The highest range first.
constexpr Range kRanges[] = {
    {TableType::PetChip, Has<DRWarChip>, nullptr},
    {TableType::Pet, Has<DRPet>, Read<DRPet, &DRPet::Rank>},
    {TableType::Skin, Has<DRRoleSkin>, nullptr},
    {TableType::Chip, Has<DRChip>, Read<DRChip, &DRChip::Rank>},
    {TableType::Role, Has<DRRole>, Read<DRRole, &DRRole::Rank>},
    {TableType::Accessory, Has<DRAccessory>, Read<DRAccessory, &DRAccessory::QualityLevel>},
    {TableType::Equip, Has<DREquipment>, Read<DREquipment, &DREquipment::QualityLevel>},
    {TableType::Item, Has<DRItem>, Read<DRItem, &DRItem::QualityLevel>},
};

Range RangeOf(int32_t id) {
  // The first match returns, so an entry placed after a lower one would never be reached.
  for (auto& range : kRanges)
    if (id >= int32_t(range.kind)) return range;
  return {TableType::None, nullptr, nullptr};
}

}  // namespace

TableType Utils::Game::GetItemType(int32_t id) { return RangeOf(id).kind; }

bool Utils::Game::IsMissing(int32_t id) {
  const Range range = RangeOf(id);
  // An id below all ranges has no table to look in and is not reported as missing.
  return range.has && !range.has(id);
}

int32_t Utils::Game::GetItemQuality(int32_t id) {
  const Range range = RangeOf(id);
  // Pet chips and skins have no quality function and give 0 even when their row exists.
  return range.quality ? range.quality(id) : 0;
}

Const::TableDefine::TaskType Utils::Game::GetTaskType(int32_t type) {
  using enum Const::TableDefine::TaskType;
  constexpr int32_t kFirstFestival = 101, kLastFestival = 999;
  if (type >= kFirstFestival && type <= kLastFestival) return FestivalTask;
  for (auto kind : {DailyTask, WeeklyTask, Achievement, ActivityTask, MainLineTask, SecretKeyTask, GrowTask})
    if (type == int32_t(kind)) return kind;
  return None;
}

bool Utils::Game::BattleItem(Const::TableDefine::ItemType type) {
  using enum Const::TableDefine::ItemType;
  constexpr Const::TableDefine::ItemType kPickups[] = {GemExp,  HpBottle,  Magnet,  Bomb,
                                                       BoxItem, BoxWeapon, BoxGold, BoxDiamond};
  return Contains(kPickups, type);
}
