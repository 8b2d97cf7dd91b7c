#include "battle/scene/handbook_bonuses.h"

#include "battle/weapons/weapon_types.h"
#include "data/handbook/handbooks.h"
#include "inventory.pb.h"
#include "tables/enemy_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/weapon_tables.h"

using Utils::Table::Load;

namespace {

// Calls `use(row, unit)` for each unit of one side of the handbook. Outdated units have no row and are
// skipped.
template <class Use>
void EachUnit(const proto::inventory::Handbook& side, Use use) {
  for (const auto& [key, unit] : InOrder(side.list()))
    if (const auto row = Load<DRGuideList>(engine::ParseOr0<int32_t>(unit.id()))) use(*row, unit);
}

bool GivesBonus(const DRGuideList& row, const proto::inventory::HandbookUnit& unit) {
  return unit.active() && row.IsShow && unit.star() != 0;
}

}  // namespace

void HandbookBonuses::InitIllustratedHandbook() {
  *this = {};  // every tower floor builds them anew
  const auto handbook = Global<Handbooks>().HandbookInfo.Get();
  EachUnit(handbook->monster(), [this](const DRGuideList& row, const auto& unit) {
    if (!GivesBonus(row, unit)) return;
    for (int32_t id : row.EffectTarget)
      if (const auto enemy = Load<DREnemy>(id))
        enemy_damage_.Add(enemy->GuideListId, row.EffectAmount * unit.star() * 0.01f);
  });
  EachUnit(handbook->skill(), [this](const DRGuideList& row, const auto& unit) {
    if (unit.sealed()) BanWeapons.push_back(row.MainId);
    if (!GivesBonus(row, unit)) return;
    for (int32_t id : row.EffectTarget)
      WeaponAttriUpBookMap[id].Add(row.EffectType, row.EffectAmount * unit.star());
  });
}

bool HandbookBonuses::isBanWeapon(int32_t weaponId) const { return std::ranges::count(BanWeapons, weaponId); }

bool HandbookBonuses::isBanPassiveWeapon(int32_t weaponId) const {
  const auto row = Load<DRWeapon>(weaponId);
  return row && WeaponGroupType(row->Type) == WeaponGroupType::Passive &&
         WeaponAppearConditions(row->AppearConditions) == WeaponAppearConditions::WithRelatedWeapon &&
         !row->Compose.empty() && isBanWeapon(row->Compose.front());
}
