/*
 * Shows the hero whom a draw schedule puts forward, and works out the prize text and the end time
 * that go with it. FeaturedHeroOf finds the hero for SetData to show.
 */
#include "ui/screens/shop/featured_hero.h"

#include "data/heroes/hero_values.h"
#include "data/shop/shop.h"
#include "shop.pb.h"
#include "tables/draw_tables.h"
#include "tables/hero_tables.h"
#include "tables/shop_tables.h"
#include "ui/widgets/item_look.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(FeaturedHero);

using Utils::Table::Load;

void FeaturedHero::SetData(Row<DRRole> hero) {
  object().SetActive(bool(hero));
  // hero_ takes the new value before the comparison. The same hero again returns early and his
  // portrait is not reloaded; hiding stores null, so he is loaded afresh when he comes back.
  if (std::exchange(hero_, hero) == hero || !hero) return;
  Spawn(root->LoadRolePortraitASync(hero));
  SetText(rewardName, hero->Name);
  rarity->SetData(hero->Rank, hero->IsSpecial);
  skill->SetData(hero);
}

Row<DRRole> FeaturedHeroOf(const DRGachaSchedule& schedule) {
  Row<DRRole> last;
  // Ids that load no hero are passed over, so one at the end does not wipe out a hero found
  // earlier.
  for (auto& [kind, id] : schedule.ShowID)
    if (const auto hero = Load<DRRole>(id)) last = hero;
  return last;
}

std::string PrizeText(int32_t item, int32_t count) {
  const auto [prize, amount] = ArrivingPrize({item, count});
  const std::string name = Utils::Text::GetLanguageText(LookOf(prize).name);
  // A single prize is shown by name alone; the count follows from two upwards.
  return amount > 1 ? name + " " + Utils::Text::Times(amount) : name;
}

int64_t EndOfDraw(const DRGachaSchedule& schedule) {
  const auto row = Load<DRShop>(schedule.ShopId);
  const auto pool = row ? Global<Shop>().Pool(*row) : nullptr;
  // An end time of 0 in the running pool counts as not set, and the schedule's own applies.
  return pool && pool->end_time() > 0 ? pool->end_time() : schedule.EndTime;
}
