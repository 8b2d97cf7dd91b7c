#include "data/player/ad_chances.h"

#include <algorithm>

#include "data/offers/month_cards.h"
#include "data/player/server_storage.h"
#include "tables/rewarded_ad_tables.h"
#include "util/table.h"
#include "util/time_help.h"

namespace {

using Kind = AdChances::Kind;

// Where each kind is counted.
constexpr struct Counters {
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
const Counters& CountersOf(Kind kind) {
  return *std::find_if(std::begin(kCounters), std::end(kCounters), [&](auto& c) { return c.kind == kind; });
}
Row<DRAdControl> RowOf(Kind kind) {
  return Utils::Table::FindItem<DRAdControl>([&](auto& row) { return row.Type == int32_t(kind); });
}

}  // namespace

AdChances::Chance AdChances::Of(Kind kind) const {
  const auto row = RowOf(kind);
  if (!row) return {};
  const auto& counters = CountersOf(kind);
  const ServerStorageData& used = *Global<ServerStorage>().StorageData;
  Chance chance{.left = row->TotalChance - used.*counters.total,
                .leftInRow = row->ContinueChance - used.*counters.in_row};
  if (chance.left < 1) return chance;
  const int64_t over = used.*counters.last + row->CD * Utils::TimeHelp::minute;
  if (chance.leftInRow < 1) {
    if (Utils::TimeHelp::CurTime() < over && !Global<MonthCards>().HasPurchaseHighMonthCard()) {
      chance.waitUntil = over;
      return chance;
    }
    chance.leftInRow = row->ContinueChance;
  }
  chance.open = true;
  return chance;
}
void AdChances::Use(Kind kind) {
  const Chance chance = Of(kind);
  if (!chance.open) return;
  const auto& counters = CountersOf(kind);
  auto& storage = Global<ServerStorage>().StorageData;
  *storage.*counters.total += 1;
  *storage.*counters.in_row = RowOf(kind)->ContinueChance - chance.leftInRow + 1;
  *storage.*counters.last = Utils::TimeHelp::CurTime();
  storage.Save();
}
