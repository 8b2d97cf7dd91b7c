#include "util/item_kind.h"

#include "framework/table_enumerations.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/pet_tables.h"
#include "util/contains.h"
#include "util/table.h"

using Const::TableDefine::TableType;

namespace {

template <class T, int32_t T::* column>
int32_t Read(int32_t id) {
  const auto row = Utils::Table::Load<T>(id);
  return row ? (*row).*column : 0;
}

struct Range {
  TableType kind;                  // its first id
  int32_t (*quality)(int32_t id);  // may be empty
};
// The highest range first.
constexpr Range kRanges[] = {
    {TableType::PetChip, nullptr},
    {TableType::Pet, Read<DRPet, &DRPet::Rank>},
    {TableType::Skin, nullptr},
    {TableType::Chip, Read<DRChip, &DRChip::Rank>},
    {TableType::Role, Read<DRRole, &DRRole::Rank>},
    {TableType::Accessory, Read<DRAccessory, &DRAccessory::QualityLevel>},
    {TableType::Equip, Read<DREquipment, &DREquipment::QualityLevel>},
    {TableType::Item, Read<DRItem, &DRItem::QualityLevel>},
};

Range RangeOf(int32_t id) {
  for (auto& range : kRanges)
    if (id >= int32_t(range.kind)) return range;
  return {TableType::None, nullptr};
}

}  // namespace

TableType Utils::Game::GetItemType(int32_t id) { return RangeOf(id).kind; }

int32_t Utils::Game::GetItemQuality(int32_t id) {
  const Range range = RangeOf(id);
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
