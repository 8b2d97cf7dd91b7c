/*
 * Lists the reward steps of the season pass that can be claimed now, and gives an empty list until
 * the season's start time has come.
 */
#include "data/offers/season_rewards.h"

#include "activity.pb.h"
#include "data/offers/pass_rules.h"
#include "data/offers/passes.h"
#include "tables/season_tables.h"
#include "util/time_help.h"

IntList GetSeasonReceiveList() {
  const auto pass = Global<Passes>().SeasonInfo.Get();
  IntList ids;
  if (Utils::TimeHelp::CurTime() < pass->season().start_time()) return ids;
  for (const SeasonClaim& claim : SeasonClaims(*pass)) ids.push_back(claim.step->Id);
  return ids;
}
