#include "data/offers/season_rewards.h"

#include "activity.pb.h"
#include "data/offers/passes.h"
#include "tables/season_tables.h"
#include "util/table.h"

namespace {

constexpr int32_t kTiers = 3;  // the free one and two paid ones
constexpr int32_t kBought = 1, kTaken = 2;

}  // namespace

IntList GetSeasonReceiveList() {
  const auto season = Global<Passes>().SeasonInfo.Get();
  const auto& pass = season->list();
  IntList claimable;
  for (const auto& row : Utils::Table::LoadAll<DRSeasonReward>()) {
    if (row.Type != season->season().type()) continue;
    if (row.Level > season->level()) break;
    if (row.Loop) {
      if (pass.cyc_times() < std::min(row.Times, season->level() - row.Level + 1))
        claimable.push_back(row.Id);
      continue;
    }
    const auto* taken = Find(pass.state(), row.Id);
    for (int32_t tier = 0; tier < kTiers; ++tier)
      if ((tier == 0 || Holds(pass.gear(), tier, kBought)) && !(taken && Holds(taken->list(), tier, kTaken)))
        claimable.push_back(row.Id);
  }
  return claimable;
}
