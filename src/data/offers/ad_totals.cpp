#include "data/offers/ad_totals.h"

#include "activity.pb.h"
#include "data/core/ask.h"
#include "data/player/red_dots.h"
#include "tables/rewarded_ad_tables.h"
#include "util/table.h"

Task<> AdTotals::ReportAdTotal() {
  proto::activity::ReqAdvertisementTotal request;
  request.set_action(proto::activity::REPORT);
  const auto answer =
      co_await Ask<proto::activity::RspAdvertisementTotal>({"rpc_advertisement_total", request});
  if (!answer) co_return;
  AdTotalInfo.Store(*answer);
  UpdateRedHot(RedDotType::AdCumulative);
}

bool AdTotals::HasAdAll() const {
  const auto steps = Utils::Table::LoadAll<DRAdCumulative>();
  return !steps.empty() && AdTotalInfo->times() < steps.back().AdNumber;
}
