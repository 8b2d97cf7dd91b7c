/*
 * Decides whether a rewarded video may be offered now and notes it once watched, with all counters
 * and stamps kept in ServerStorageData. The kinds of DRAdControl have a total and a run of videos
 * followed by a wait; the resources have one stamp each and a fixed wait. In both groups Use asks
 * the same check again before it writes and saves, so a call made too early changes nothing.
 */
#include "data/player/ad_chances.h"

#include <algorithm>

#include "data/offers/month_cards.h"
#include "data/player/server_storage.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "tables/player_tables.h"
#include "tables/rewarded_ad_tables.h"
#include "util/table.h"
#include "util/time_help.h"

namespace {

using Kind = AdChances::Kind;

// Where each kind is counted.
constexpr struct Counters {
  // A kind must have an entry here before it is used: CountersOf dereferences the search result
  // without a test for the end.
  Kind kind;
  int32_t ServerStorageData::*total, ServerStorageData::*in_row;
  int64_t ServerStorageData::* last;
} kCounters[] = {
    {Kind::ChapterBox, &ServerStorageData::ChapterBoxAdTotalTimes, &ServerStorageData::ChapterBoxAdCdTimes,
     &ServerStorageData::LastChapterBoxAdTime},
    {Kind::HandbookStar, &ServerStorageData::HandbookTotalTimes, &ServerStorageData::HandbookCdTimes,
     &ServerStorageData::LastHandbookTime},
    {Kind::AchLevel, &ServerStorageData::AchLevelAdTotalTimes, &ServerStorageData::AchLevelAdCdTimes,
     &ServerStorageData::LastAchLevelTime},
};
// When each resource was last taken, in the order of AdChances::Resource.
constexpr int64_t ServerStorageData::* kResourceStamps[] = {
    &ServerStorageData::DailyShopDiamondAd, &ServerStorageData::DailyShopPetAd,
    &ServerStorageData::FreeGoldAd, &ServerStorageData::LimitGiftAd};

const Counters& CountersOf(Kind kind) {
  return *std::find_if(std::begin(kCounters), std::end(kCounters), [&](auto& c) { return c.kind == kind; });
}
// A time that is still to come was noted by a wrong clock, and must not block the player.
int64_t IfPast(int64_t stamp) { return stamp <= Utils::TimeHelp::CurTime() ? stamp : 0; }

Row<DRAdControl> RowOf(Kind kind) { return Utils::Table::First(&DRAdControl::Type, int32_t(kind)); }

}  // namespace

AdChances::Chance AdChances::Of(Kind kind) const {
  const auto row = RowOf(kind);
  if (!row) return {};
  const auto& counters = CountersOf(kind);
  // Counters are subtracted from the table's limits rather than stored as what is left, so a
  // changed table takes effect at once.
  const ServerStorageData& used = *Global<ServerStorage>().StorageData;
  Chance chance{.left = row->TotalChance - used.*counters.total,
                .leftInRow = row->ContinueChance - used.*counters.in_row};
  // With the total used up no wait helps, so waitUntil stays 0 and the month card is not asked.
  if (chance.left < 1) return chance;
  const int64_t over = IfPast(used.*counters.last) + row->CD * Utils::TimeHelp::minute;
  if (chance.leftInRow < 1) {
    // The high month card skips only the wait between runs, not the total checked above.
    if (Utils::TimeHelp::CurTime() < over && !Global<MonthCards>().HasPurchaseHighMonthCard()) {
      chance.waitUntil = over;
      return chance;
    }
    // The wait is over or skipped, so a full new run is offered. The stored counter is corrected
    // only by the next Use.
    chance.leftInRow = row->ContinueChance;
  }
  chance.open = true;
  return chance;
}
void AdChances::Use(Kind kind) {
  const Chance chance = Of(kind);
  if (!chance.open) return;
  const auto& counters = CountersOf(kind);
  // The run counter is derived from leftInRow so that a new run restarts it. With ContinueChance
  // 3, a stored 1 leaves 2 and becomes 2; a stored 3 after the wait leaves 3 and becomes 1.
  auto& storage = Global<ServerStorage>().StorageData;
  *storage.*counters.total += 1;
  *storage.*counters.in_row = RowOf(kind)->ContinueChance - chance.leftInRow + 1;
  *storage.*counters.last = Utils::TimeHelp::CurTime();
  storage.Save();
}

Row<DRRollAdLv> Utils::Game::GetRollAdLvTable(int32_t& exp) {
  exp = Global<ServerStorage>().StorageData->turnTableAccAdCount;
  const auto levels = Table::LoadAll<DRRollAdLv>();
  // Each level takes its Time off the count until the rest fits. With Times 2, 3 and 5 and a count
  // of 4, the second level is returned and `exp` is 2. The last level takes whatever remains.
  for (const DRRollAdLv& level : levels) {
    if (&level == &levels.back() || exp < level.Time) return &level;
    exp -= level.Time;
  }
  return {};
}

int32_t AdChances::assetCd() {
  return Const::GetTableConst(Const::TableDefine::ConstType::AssetAdCd) * int32_t(Utils::TimeHelp::minute);
}
int64_t AdChances::ReadyAt(Resource resource) const {
  // A stamp of 0 or one in the future gives a moment long past, so the resource is ready at once.
  return IfPast(*Global<ServerStorage>().StorageData.*kResourceStamps[size_t(resource)]) + assetCd();
}
bool AdChances::Has(Resource resource) const { return Utils::TimeHelp::CurTime() >= ReadyAt(resource); }
void AdChances::Use(Resource resource) {
  if (!Has(resource)) return;
  auto& storage = Global<ServerStorage>().StorageData;
  *storage.*kResourceStamps[size_t(resource)] = Utils::TimeHelp::CurTime();
  storage.Save();
}
