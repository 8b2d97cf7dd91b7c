#include "ui/screens/shop/featured_hero.h"

#include "data/shop/shop.h"
#include "shop.pb.h"
#include "tables/draw_tables.h"
#include "tables/hero_tables.h"
#include "tables/shop_tables.h"

REGISTER(FeaturedHero);

using Utils::Table::Load;

void FeaturedHero::SetData(Row<DRRole> hero) {
  object().SetActive(bool(hero));
  if (std::exchange(hero_, hero) == hero || !hero) return;
  Spawn(root->LoadRolePortraitASync(hero));
  SetText(rewardName, hero->Name);
  rarity->SetData(hero->Rank, hero->IsSpecial);
  skill->SetData(hero);
}

Row<DRRole> FeaturedHeroOf(const DRGachaSchedule& schedule) {
  Row<DRRole> last;
  for (auto& [kind, id] : schedule.ShowID)
    if (const auto hero = Load<DRRole>(id)) last = hero;
  return last;
}

int64_t EndOfDraw(const DRGachaSchedule& schedule) {
  const auto row = Load<DRShop>(schedule.ShopId);
  const auto pool = row ? Global<Shop>().Pool(*row) : nullptr;
  return pool && pool->end_time() > 0 ? pool->end_time() : schedule.EndTime;
}
