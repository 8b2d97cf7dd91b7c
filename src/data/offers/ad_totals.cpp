/*
 * Counts watched videos with the server and works out the state and value of the ladder's rewards.
 * ReportAdTotal saves the total that is due, and ReportMissing sends reports until the server's
 * count reaches it, so a lost report can be made up for later. Answers pass through
 * RpcAdCumulative, which stores them in AdTotalInfo; the free functions compute claim states and
 * privilege sums from the record they are given.
 */
#include "data/offers/ad_totals.h"

#include "activity.pb.h"
#include "data/core/ask.h"
#include "data/player/local_save.h"
#include "data/player/red_dots.h"
#include "protocol/int_map.h"
#include "tables/item_tables.h"
#include "tables/rewarded_ad_tables.h"
#include "util/busy_scope.h"
#include "util/table.h"

using namespace proto::activity;
using Utils::Table::Load;

namespace {

template <class States>
ClaimState StateOf(const States& states, int32_t id, bool reached) {
  // A received entry wins over the count; an id without an entry goes by the count alone.
  const auto* state = Find(states, id);
  if (state && *state == Received) return ClaimState::Claimed;
  return reached ? ClaimState::Claimable : ClaimState::Open;
}

std::vector<float> UnlockedValues(const AdvertisementTotal& videos, ActorAttribute attribute) {
  std::vector<float> values;
  for (const auto& [id, state] : ToIntMap(videos.privilege()))
    if (const auto privilege = Load<DRKeyEvolved>(id); privilege && state == Received)
      values.push_back(privilege->Attribute.Get(int32_t(attribute)));
  return values;
}

}  // namespace

ClaimState AdRewardState(const AdvertisementTotal& videos, const DRAdCumulative& step) {
  return StateOf(videos.reward(), step.Id, videos.times() >= step.AdNumber);
}

ClaimState AdPrivilegeState(const AdvertisementTotal& videos, const DRAdCumulative& step) {
  if (step.Privilege < 1) return ClaimState::Claimed;
  return StateOf(videos.privilege(), step.Privilege, videos.times() >= step.AdNumber);
}

int32_t LastAdStep() {
  const auto steps = Utils::Table::LoadAll<DRAdCumulative>();
  // Takes the last row for the highest step, so the table has to be in ascending order of
  // AdNumber.
  return steps.empty() ? 0 : steps.back().AdNumber;
}

Task<bool> AdTotals::RpcAdCumulative(ReqAdvertisementTotal request, bool overlay) {
  const auto answer = co_await Ask<RspAdvertisementTotal>({"rpc_advertisement_total", request, overlay});
  if (!answer) co_return false;
  AdTotalInfo.Store(*answer);
  UpdateRedHot(RedDotType::AdCumulative);
  co_return true;
}

Task<> AdTotals::ReportAdTotal() {
  auto& save = Global<LocalSave>();
  // With 7 counted and 0 due it saves 8; with 9 still due it saves 10, so videos not yet reported
  // are kept.
  save.Set(&SaveData::videosDue, std::max(save->videosDue, AdTotalInfo->times()) + 1);
  return ReportMissing();
}

// By the server's total: a report without an answer may have been counted.
Task<> AdTotals::ReportMissing() {
  // A second call leaves at once; the running loop reads videosDue afresh in each round and so
  // picks up a video added meanwhile.
  if (*reporting_) co_return;
  const BusyScope busy(*reporting_);
  auto& save = Global<LocalSave>();
  ReqAdvertisementTotal request;
  request.set_action(REPORT);
  while (AdTotalInfo->times() < save->videosDue) {
    const int32_t before = AdTotalInfo->times();
    // After a failure videosDue stays saved, so the next call can resume from it.
    if (!co_await RpcAdCumulative(request, false)) co_return;
    if (AdTotalInfo->times() == before) break;  // the server counts no further
  }
  save.Set(&SaveData::videosDue, 0);
}

Task<bool> AdTotals::RepReceiveAdTotal(int32_t cid, bool iskey) {
  ReqAdvertisementTotal request;
  request.set_action(iskey ? ACTIVE : REWARD);
  // For step 0 the action is VACUITY, whatever iskey says.
  if (cid == 0) request.set_action(VACUITY);
  request.set_extra(cid);
  const bool claimed = co_await RpcAdCumulative(request, true);
  co_return claimed;
}

bool AdTotals::HasAdAll() const { return AdTotalInfo->times() < LastAdStep(); }

float AdPrivilege(const AdvertisementTotal& videos, ActorAttribute attribute) {
  float sum = 0;
  for (const float value : UnlockedValues(videos, attribute)) sum += value;
  return attribute == ActorAttribute::AddPatrolIncome ? sum * 100 : sum;  // the patrol counts in percent
}

int32_t GetFreeTimes(const AdvertisementTotal& videos, ActorAttribute attribute) {
  int32_t times = 0;
  // Each value is cut to a whole number before it is added: 1.5 and 1.5 give 2, not 3.
  for (const float value : UnlockedValues(videos, attribute)) times += int32_t(value);
  return times;
}
