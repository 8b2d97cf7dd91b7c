/*
 * Shows the rewards for numbers of draws, both as a progress bar and as a panel where they are
 * claimed. Both build their steps with GachaTimesLadder from the pool's record. A tap on the bar
 * hands its shop row to the panel, which then looks the pool up again whenever the shop's record
 * changes.
 */
#include "ui/screens/activities/gacha_times.h"

#include "data/activities/activities.h"
#include "data/activities/gacha_times.h"
#include "data/shop/shop.h"
#include "platform/analytics.h"
#include "shop.pb.h"
#include "tables/activity_tables.h"
#include "tables/shop_tables.h"
#include "ui/widgets/reward_row.h"
#include "util/text.h"

struct GachaTimesPrefabModel {
  Milestone step;
  Action<int32_t> OnReceive;
};

class GachaTimesPrefabItem : public OSAItem<GachaTimesPrefabModel> {
 public:
  void UpdateViews() override;
  void OnReceiveBtn();

  Ref<RewardRow> itemlist;
  Ref<Label> timesLabel;
  Ref<Object> receiveBtn, receivedObj;
  DESCRIBE(itemlist, timesLabel, receiveBtn, receivedObj)
  ACTIONS(OnReceiveBtn)
};
CELL(GachaTimesPrefabModel, GachaTimesPrefabItem);
REGISTER(GachaTimesAward);
REGISTER(GachaTimesProgress);

void GachaTimesPrefabItem::UpdateViews() {
  const Milestone& step = data->step;
  SetTextEx(timesLabel, std::to_string(int32_t(step.target)));
  SetObjActive(receiveBtn, step.State() == ClaimState::Claimable);
  SetObjActive(receivedObj, step.claimed);
  itemlist->Show(step.rewards, step.claimed);
}

void GachaTimesPrefabItem::OnReceiveBtn() {
  // Checks the state again on the tap, so a step that is not claimable sends no request.
  if (data->step.State() == ClaimState::Claimable) data->OnReceive(data->step.id);
}

void GachaTimesAward::CpnStart() {
  ChannelLogic::SendShuShuPageEvent("13-4");
  Global<Shop>().ShopInfo.Changed.Add(this, &GachaTimesAward::UpdateList);
}

void GachaTimesAward::SetData(Row<DRShop> pool) {
  shop_ = pool;
  // Show must come before UpdateList, which hides the panel when the pool is gone; the other way
  // round the panel would reappear.
  Show();
  UpdateList();
}

// Only the shop row is kept. The pool is fetched anew for each use, so the panel never works with
// an outdated record.
GachaPool GachaTimesAward::Pool() const { return shop_ ? Global<Shop>().Pool(*shop_) : nullptr; }

void GachaTimesAward::UpdateList() {
  const GachaPool pool = Pool();
  if (!pool) return Hide();
  std::vector<GachaTimesPrefabModel> models;
  for (Milestone& step : GachaTimesLadder(*pool))
    models.push_back({std::move(step), {this, &GachaTimesAward::Receive}});
  itemlist->SetItems(std::move(models));
}

void GachaTimesAward::Receive(int32_t rewardId) {
  // Nothing is redrawn here: the list follows through the shop's Changed event.
  if (const GachaPool pool = Pool()) Spawn(Global<Shop>().ReqReceiveGachaTimesAward(pool->id(), rewardId));
}

void GachaTimesProgress::SetData(const proto::shop::GachaUnit& pool, const DRActivityList& activity) {
  shop_ = Utils::Table::Load<DRShop>(pool.shop_id());
  const auto ladder = GachaTimesLadder(pool);
  object().SetActive(!ladder.empty());
  SetObjActive(reddot, AnyClaimable(ladder));
  // The next step is the first unclaimed one, even if it can already be claimed. With targets 10
  // and 20, the first one claimed and 14 draws made, the text shows 14 of 20 and the bar stands at
  // 0.7. When all are claimed it shows "Max" and a full bar.
  const auto next = std::ranges::find(ladder, false, &Milestone::claimed);
  const bool isMax = next == ladder.end();
  SetTextEx(progress, isMax ? "Max" : Utils::String::Fraction(pool.total_count(), int64_t(next->target)));
  bar->fill = isMax ? 1 : Between(0, next->target, next->progress);
  UpdateActivityRedDot(activity.ActivityType);
}

void GachaTimesProgress::SetGachaTimesAward(Ref<GachaTimesAward> panel) {
  if (!timesAward) timesAward = panel;
}

void GachaTimesProgress::OnClickBox() {
  if (timesAward && shop_) timesAward->SetData(shop_);
}
