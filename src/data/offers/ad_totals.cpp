#include "data/offers/ad_totals.h"

#include "activity.pb.h"
#include "data/core/ask.h"
#include "data/player/red_dots.h"
#include "protocol/int_map.h"
#include "tables/item_tables.h"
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

float AdPrivilege(const proto::activity::AdvertisementTotal& videos, ActorAttribute attribute) {
  constexpr int32_t kPrivilegeActive = 2;
  float sum = 0;
  for (const auto& [id, state] : ToIntMap(videos.privilege())) {
    const auto privilege = Utils::Table::Load<DRKeyEvolved>(id);
    if (privilege && state == kPrivilegeActive) sum += privilege->Attribute.Get(int32_t(attribute));
  }
  return attribute == ActorAttribute::AddPatrolIncome ? sum * 100 : sum;  // the patrol counts in percent
}
