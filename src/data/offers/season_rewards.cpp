#include "data/offers/season_rewards.h"

#include "activity.pb.h"
#include "data/offers/pass_rules.h"
#include "data/offers/passes.h"
#include "tables/season_tables.h"

IntList GetSeasonReceiveList() {
  IntList ids;
  for (const SeasonClaim& claim : SeasonClaims(*Global<Passes>().SeasonInfo)) ids.push_back(claim.step->Id);
  return ids;
}
