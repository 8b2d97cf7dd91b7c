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
  if (data->step.State() == ClaimState::Claimable) data->OnReceive(data->step.id);
}

void GachaTimesAward::CpnStart() { ChannelLogic::SendShuShuPageEvent("13-4"); }

void GachaTimesAward::SetData(GachaPool pool, Action<GachaPool> updatePage) {
  gacha = std::move(pool);
  UpdatePage = std::move(updatePage);
  if (!gacha) return;
  Show();
  UpdateList();
}

void GachaTimesAward::Hide() {
  GameComponent::Hide();
  gacha = nullptr;
}

void GachaTimesAward::UpdateList() {
  std::vector<GachaTimesPrefabModel> models;
  for (Milestone& step : GachaTimesLadder(*gacha))
    models.push_back({std::move(step), {this, &GachaTimesAward::Receive}});
  itemlist->SetItems(std::move(models));
}

Task<> GachaTimesAward::Receive(int32_t rewardId) {
  GachaPool pool = gacha;  // the panel may be closed before the answer
  const bool claimed = co_await Global<Shop>().ReqReceiveGachaTimesAward(pool->id(), rewardId);
  if (!claimed) co_return;
  if (auto fresh = Global<Shop>().Pool(*Utils::Table::Load<DRShop>(pool->shop_id()))) pool = fresh;
  if (gacha) {
    gacha = pool;
    UpdateList();
  }
  UpdatePage(pool);
}

void GachaTimesProgress::SetData(GachaPool pool, Row<DRActivityList> activity) {
  gacha = std::move(pool);
  acttable = activity;
  UpdatePage();
}

void GachaTimesProgress::SetGachaTimesAward(Ref<GachaTimesAward> panel) {
  if (!timesAward) timesAward = panel;
}

void GachaTimesProgress::UpdatePage() {
  const auto ladder = gacha ? GachaTimesLadder(*gacha) : std::vector<Milestone>();
  object().SetActive(!ladder.empty());
  SetObjActive(reddot, AnyClaimable(ladder));
  const auto next = std::ranges::find(ladder, false, &Milestone::claimed);
  const bool isMax = next == ladder.end();
  SetTextEx(progress, isMax ? "Max" : Utils::String::Fraction(gacha->total_count(), int64_t(next->target)));
  bar->fill = isMax ? 1 : Between(0, next->target, next->progress);
}

void GachaTimesProgress::OnClickBox() {
  if (timesAward) timesAward->SetData(gacha, {this, &GachaTimesProgress::OnClaimed});
}

void GachaTimesProgress::OnClaimed(GachaPool pool) {
  gacha = std::move(pool);
  if (acttable) UpdateActivityRedDot(acttable->ActivityType);
  UpdatePage();
}
