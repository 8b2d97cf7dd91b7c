/*
 * Decides which gift packs are offered, how many are left in the current period, and where the
 * player stands on a ladder that repeats in cycles. The free functions work only from what they
 * are passed and the tables, while GiftPacks supplies the held record, the clock and the player's
 * level. Both server calls answer with a whole record, which replaces the held one.
 */
#include "data/offers/gift_packs.h"

#include "data/core/ask.h"
#include "data/levels/levels.h"
#include "engine/core/text.h"
#include "tables/gift_pack_tables.h"
#include "tables/recharge_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/collections.h"
#include "util/contains.h"
#include "util/table.h"
#include "util/time_help.h"

using namespace Utils::TimeHelp;
using proto::user::GiftBags;

namespace {

constexpr int32_t kRefillGroup = 1;
const auto& GetTopUpAccumulate() { return Utils::Table::Group(&DRTopUpAccumulate::Group, kRefillGroup); }

}  // namespace

bool IsVideoPack(const DRGiftBag& pack) { return pack.PurchaseType == 1; }

// AwardDisplay's entries read "item_count".
IntMap ShownAwards(const DRGiftBag& pack) {
  // An entry without exactly two parts is skipped, and a repeated item is summed: "5_10" and
  // "5_20" show 30 of item 5.
  IntMap awards;
  for (const std::string& entry : pack.AwardDisplay)
    if (const auto parts = engine::Split(entry, '_'); parts.size() == 2)
      awards.Add(engine::ParseOr0(parts[0]), engine::ParseOr0(parts[1]));
  return awards;
}

bool PackOffered(const DRGiftBag& pack, int32_t passedLevel) {
  // Chapter holds the first and last passed level, both included: {3, 8} offers the pack from 3 to
  // 8. A shorter list is never offered.
  return pack.Chapter.size() > 1 && pack.Chapter[0] <= passedLevel && passedLevel <= pack.Chapter[1];
}

int32_t PacksLeft(const GiftBags& bags, const DRGiftBag& pack, int64_t now) {
  const auto* taken = Find(bags.gift_bags(), pack.Price);
  const auto period = Period(pack.RefreshType);
  // The stored count is not reset but ignored once its period has ended. With Num 3 and 2 bought,
  // 1 is left until PeriodEnd and 3 from then on. Without a period the count stays for good.
  if (!taken || (period != Period::None && now >= PeriodEnd(period, taken->buy_time()))) return pack.Num;
  return std::max(0, pack.Num - taken->buy_count());
}

int32_t RefillCycleStart(const GiftBags& bags) {
  const auto& steps = GetTopUpAccumulate();
  // The last step's TopUp is the length of a cycle, so it must be the highest. If it is 100 and
  // two cycles are done, the cycle starts at 200 and a step at 30 has its goal at 230.
  return steps.empty() ? 0 : steps.back()->TopUp * bags.cycle_times();
}

std::vector<Milestone> RefillLadder(const GiftBags& bags) {
  std::vector<Milestone> ladder;
  for (const auto* step : GetTopUpAccumulate())
    ladder.push_back({step->Id, float(RefillCycleStart(bags) + step->TopUp), float(bags.top_up_accumulate()),
                      Contains(bags.get_rewards(), step->Id), step->Reward});
  return ladder;
}

std::vector<const DRGiftBag*> GiftPacks::GetGiftBag() const {
  std::vector<const DRGiftBag*> packs;
  for (const auto& pack : Utils::Table::LoadAll<DRGiftBag>())
    if (PackOffered(pack, Global<Levels>().LevelInfo->level_now() - 1)) packs.push_back(&pack);
  return packs;
}

std::vector<const DRGiftBag*> GiftPacks::PacksOf(int32_t type) const {
  std::vector<const DRGiftBag*> packs = GetGiftBag();
  std::erase_if(packs, [type](const DRGiftBag* pack) { return pack->Type != type; });
  // Each pack needs a shop row under its Price, which supplies the order.
  Utils::Collections::StableSort(
      packs, [](const DRGiftBag* pack) { return Utils::Table::Load<DRShop>(pack->Price)->Sort; });
  return packs;
}

int32_t GiftPacks::Left(const DRGiftBag& pack) const { return PacksLeft(*GiftBagsInfo, pack, CurTime()); }

Task<bool> GiftPacks::Claim(std::string call, int32_t id) {
  const auto bags = co_await Ask<GiftBags>({call, id, true});
  if (bags) GiftBagsInfo.Store(*bags);
  co_return bags.has_value();
}

bool GiftPacks::HasVideoPackLeft(int32_t type) const {
  return std::ranges::any_of(GetGiftBag(), [&](const DRGiftBag* pack) {
    return pack->Type == type && IsVideoPack(*pack) && Left(*pack) > 0;
  });
}
