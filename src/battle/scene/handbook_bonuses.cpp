#include "battle/scene/handbook_bonuses.h"

#include "battle/weapons/weapon_types.h"
#include "data/handbook/handbooks.h"
#include "engine/core/text.h"
#include "inventory.pb.h"
#include "tables/enemy_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/weapon_tables.h"

using Utils::Table::Load;

void HandbookBonuses::InitIllustratedHandbook() {
  *this = {};  // every tower floor builds them anew
  const Handbooks& books = Global<Handbooks>();
  using enum Handbooks::HandbookType;
  books.EachBonus(Monster, [this](const DRGuideList& row, int32_t stars) {
    for (const int32_t id : row.EffectTarget)
      if (const auto enemy = Load<DREnemy>(id))
        enemy_damage_.Add(enemy->GuideListId, row.EffectAmount * float(stars) * 0.01f);
  });
  WeaponAttriUpBookMap = books.StarsOfWeapons();
  for (const auto& [key, unit] : InOrder(books.Book(Skill).list()))
    if (const auto row = Load<DRGuideList>(engine::ParseOr0(unit.id())); row && unit.sealed())
      BanWeapons.push_back(row->MainId);
}

bool HandbookBonuses::isBanWeapon(int32_t weaponId) const { return std::ranges::count(BanWeapons, weaponId); }

bool HandbookBonuses::isBanPassiveWeapon(int32_t weaponId) const {
  const auto row = Load<DRWeapon>(weaponId);
  return row && WeaponGroupType(row->Type) == WeaponGroupType::Passive &&
         WeaponAppearConditions(row->AppearConditions) == WeaponAppearConditions::WithRelatedWeapon &&
         !row->Compose.empty() && isBanWeapon(row->Compose.front());
}
