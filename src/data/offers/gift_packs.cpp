#include "data/offers/gift_packs.h"

#include "data/core/ask.h"
#include "data/levels/levels.h"
#include "tables/gift_pack_tables.h"
#include "tables/recharge_tables.h"
#include "user.pb.h"
#include "util/table.h"
#include "util/time_help.h"

using namespace Utils::TimeHelp;
using proto::user::GiftBags;

bool IsVideoPack(const DRGiftBag& pack) { return pack.PurchaseType == 1; }

bool PackOffered(const DRGiftBag& pack, int32_t passedLevel) {
  return pack.Chapter.size() > 1 && pack.Chapter[0] <= passedLevel && passedLevel <= pack.Chapter[1];
}

int32_t PacksLeft(const GiftBags& bags, const DRGiftBag& pack, int64_t now) {
  const auto* taken = Find(bags.gift_bags(), pack.Price);
  const auto period = Period(pack.RefreshType);
  if (!taken || (period != Period::None && now >= PeriodEnd(period, taken->buy_time()))) return pack.Num;
  return std::max(0, pack.Num - taken->buy_count());
}

std::vector<Milestone> RefillLadder(const GiftBags& bags) {
  const auto steps = Utils::Table::Group(&DRTopUpAccumulate::Group, 1);
  std::vector<Milestone> ladder;
  for (const auto* step : steps)
    ladder.push_back({step->Id, float(step->TopUp + steps.back()->TopUp * bags.cycle_times()),
                      float(bags.top_up_accumulate()), std::ranges::count(bags.get_rewards(), step->Id) > 0,
                      step->Reward});
  return ladder;
}

std::vector<const DRGiftBag*> GiftPacks::GetGiftBag() const {
  std::vector<const DRGiftBag*> packs;
  for (const auto& pack : Utils::Table::LoadAll<DRGiftBag>())
    if (PackOffered(pack, Global<Levels>().LevelInfo->level_now() - 1)) packs.push_back(&pack);
  return packs;
}

int32_t GiftPacks::Left(const DRGiftBag& pack) const { return PacksLeft(*GiftBagsInfo, pack, CurTime()); }

Task<bool> GiftPacks::Claim(std::string call, int32_t id) {
  const auto bags = co_await Ask<GiftBags>({call, id, true});
  if (bags) GiftBagsInfo.Store(*bags);
  co_return bags.has_value();
}
