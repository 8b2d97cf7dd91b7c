// The three-day streak: each day has steps that are reached by paying on that day.
#include "activity.pb.h"
#include "data/offers/recharge_rewards.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/activity_tables.h"
#include "tables/gift_pack_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/activities/activity_cells.h"
#include "ui/screens/offers/recharge_steps.h"
#include "util/busy_scope.h"

using Const::TableDefine::Function;
using Utils::TimeHelp::CurTime;
using Utils::UI::OpenUITips;

struct DataUICoiledRecharge {};
using ControllerUICoiledRecharge = EmptyController<DataUICoiledRecharge>;

class UICoiledRecharge : public UIDisplay<DataUICoiledRecharge> {
 public:
  void OnInitDisplay() override;
  void OnRenewed() override { UpdateItemList(); }
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickBtn(int32_t day);

  std::vector<Ref<ResidentActivityBtn>> activityBtnList;  // by day - 1
  std::vector<Ref<Object>> lockObj;                       // likewise; each lies inside its tab
  Ref<OSAGridAdapter> itemlist;
  Ref<CountdownCommon> countdown;
  Ref<Object> tips;  // the day is over
  Ref<Image> banner;
  std::vector<Sprite> spritelist;  // by day - 1
  DESCRIBE(activityBtnList, lockObj, itemlist, countdown, tips, banner, spritelist)
  ACTIONS(OnClickBtn)

 private:
  void ShowDay(int32_t day);
  void UpdateItemList();
  void InitInfo();
  Task<> ReceiveRechargeAward(const DRCoiledRecharge* step);

  int32_t curtype = 1;  // the day shown
  bool claiming_ = false;
};
SCREEN(UICoiledRecharge);

namespace {

struct StreakDay {
  int64_t start = 0, end = 0;  // 0: the record has no such day
  bool Started() const { return start > 0 && CurTime() >= start; }
  bool Over() const { return end > 0 && CurTime() >= end; }
};

StreakDay StreakDayOf(int32_t number) {
  const auto* day = Find(Global<RechargeRewards>().CoiledRechargeData->list(), number);
  if (!day || day->coiled().empty()) return {};
  const auto& step = day->coiled().begin()->second;  // all have the day's period
  return {step.start_time(), step.end_time()};
}

}  // namespace

void UICoiledRecharge::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-33");
  Global<RechargeRewards>().CoiledRechargeData.Changed.Add(this, &UICoiledRecharge::UpdateItemList);
  ShowDay(curtype);
}

void UICoiledRecharge::OnClickBtn(int32_t day) {
  if (day == curtype) return;
  if (!StreakDayOf(day).Started()) return OpenUITips("Offer_DayNotCome", true);
  ShowDay(day);
}

void UICoiledRecharge::ShowDay(int32_t day) {
  curtype = day;
  for (const auto& tab : activityBtnList) tab->curindex == day ? tab->Show() : tab->Hide(day);
  UpdateItemList();
  itemlist->ScrollTo(0);
}

void UICoiledRecharge::UpdateItemList() {
  InitInfo();
  std::vector<ActivityAcmuRechargeModel> steps;
  for (const DRCoiledRecharge* row : Utils::Table::Group(&DRCoiledRecharge::GroupSort, curtype))
    steps.push_back(
        {.coiledTable = row, .ReceiveCoiledAward = {this, &UICoiledRecharge::ReceiveRechargeAward}});
  itemlist->SetItems(std::move(steps));
}

void UICoiledRecharge::InitInfo() {
  const StreakDay shown = StreakDayOf(curtype);
  const bool running = shown.Started() && !shown.Over();
  SetPicture(*banner, spritelist, curtype - 1);
  SetObjActive(tips, shown.Over());
  countdown->Stop();
  if (running) countdown->SetCountDown(shown.end, {this, &UICoiledRecharge::UpdateItemList});
  SetObjActive(countdown, running);
  for (size_t i = 0; i < lockObj.size(); ++i) {
    SetObjActive(lockObj[i], !StreakDayOf(activityBtnList[i]->curindex).Started());
    lockObj[i]->SetLocalPosition(activityBtnList[i]->GetPos());
  }
}

Task<> UICoiledRecharge::ReceiveRechargeAward(const DRCoiledRecharge* step) {
  const StreakDay day = StreakDayOf(curtype);
  const ClaimState state = Global<RechargeRewards>().StateOf(*step);
  if (claiming_ || !day.Started() || state == ClaimState::Claimed) co_return;
  if (state == ClaimState::Open)
    co_return day.Over() ? OpenUITips("Tips_OutDate", true) : LeaveForShop(*this);
  const BusyScope busy(claiming_);
  const bool claimed = co_await Global<RechargeRewards>().RpcCoiledRecharge(step->Id);
  if (claimed) AfterStepClaim(RedDotType::CoiledRecharge, Function::CoiledRecharge);
}
