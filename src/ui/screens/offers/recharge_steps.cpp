// The two screens whose steps are reached by paying: the three-day streak and the newcomers' top-ups.
#include "activity.pb.h"
#include "data/main/main_screen.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/functions.h"
#include "platform/analytics.h"
#include "tables/activity_tables.h"
#include "tables/gift_pack_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "ui/screens/activities/activity_cells.h"
#include "ui/screens/common/tips.h"
#include "ui/widgets/tabs.h"
#include "ui/widgets/task_list.h"
#include "util/busy_scope.h"
#include "util/text.h"

using Const::TableDefine::Function;
using Utils::Text::GetLanguageText;
using Utils::TimeHelp::CurTime;
using Utils::UI::OpenUITips;

struct DataUICoiledRecharge {};
using ControllerUICoiledRecharge = EmptyController<DataUICoiledRecharge>;

class UICoiledRecharge : public UIDisplay<DataUICoiledRecharge> {
 public:
  void OnInitDisplay() override;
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

// A step of the newcomers' top-ups: a task's row on the background of its group.
class NewbieRechargePrefab : public TaskRow {
 public:
  void UpdateViews() override;

  Ref<Image> bgImg;
  std::vector<Sprite> bgSprite;  // by group - 1
  DESCRIBE_MORE(TaskRow, bgImg, bgSprite)
};
REGISTER(NewbieRechargePrefab);

struct DataUINewbierecharge {};
using ControllerUINewbierecharge = EmptyController<DataUINewbierecharge>;

class UINewbierecharge : public UIDisplay<DataUINewbierecharge> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Tabs> tabs;
  Ref<TaskList> itemlist;
  Ref<Label> cumuDay, cumuPrice, tips;
  Ref<Image> banner, bg;
  std::vector<Sprite> bannerSprite, bgSprite;  // by group - 1
  DESCRIBE(tabs, itemlist, cumuDay, cumuPrice, tips, banner, bg, bannerSprite, bgSprite)

 private:
  void OnToggle(int32_t group);
  void UpdateItemlist();
  std::vector<TaskLook> Steps() const;
  int32_t DaysReached() const;

  int32_t curtype = 1;  // the group shown
};
SCREEN(UINewbierecharge);

namespace {

constexpr int32_t kDiamondShelf = int32_t(Const::TableDefine::StoreType::Diamond);

void LeaveForShop(LogicUIBase& screen) {
  Global<MainScreen>().Skip.Raise({PageType::Shop, kDiamondShelf});
  screen.CloseSelf();
}

void AfterClaim(RedDotType dot, Function entry) {
  UpdateRedHot(dot);
  Global<Functions>().RefreshFuncUnlock.Raise(entry, 0);
}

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

// Null for a locked step.
const int32_t* NewbieStateOf(int32_t id) {
  return Find(Global<RechargeRewards>().NewbieRechargeInfo->data(), id);
}

}  // namespace

// ---- The streak

void UICoiledRecharge::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-33");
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
  if (!claimed) co_return;
  UpdateItemList();
  AfterClaim(RedDotType::CoiledRecharge, Function::CoiledRecharge);
}

// ---- Newcomers' top-ups

void NewbieRechargePrefab::UpdateViews() {
  TaskRow::UpdateViews();
  SetPicture(*bgImg, bgSprite, Utils::Table::Load<DRNewbierecharge>(data->look.id)->Group - 1);
}

void UINewbierecharge::OnInitDisplay() {
  auto& rewards = Global<RechargeRewards>();
  const auto go = [this](TaskLook step) {
    if (!NewbieStateOf(step.id)) return OpenUITips("Handbook_Lock", true);
    LeaveForShop(*this);
  };
  itemlist->Init(
      {.rows = [this] { return Steps(); },
       .claim = [](int32_t id) { return Global<RechargeRewards>().ReceiveNewbieRechargeAward(id); },
       .claimed = {this, [](TaskLook) { AfterClaim(RedDotType::NewbieRecharge, Function::NewbieRecharge); }},
       .go = {this, go},
       .sorted = false});
  tabs->SetTabs({{1, "Offer_TopUpSmall", {RedDotType::NewbieRecharge}},
                 {2, "Offer_TopUpLarge", {RedDotType::NewbieRecharge}}},
                {this, &UINewbierecharge::OnToggle});
  rewards.NewbieRechargeInfo.Changed.Add(Owner(*this), [this](auto&) { UpdateItemlist(); });
  Spawn(rewards.ReqNewbieRechargeInfo());
}

void UINewbierecharge::OnToggle(int32_t group) {
  curtype = group;
  UpdateItemlist();
}

void UINewbierecharge::UpdateItemlist() {
  const auto& rows = Utils::Table::Group(&DRNewbierecharge::Group, curtype);
  if (!rows.empty()) SetText(cumuPrice, "Common_money_1", rows[0]->Condition);
  SetPicture(*banner, bannerSprite, curtype - 1);
  SetPicture(*bg, bgSprite, curtype - 1);
  SetText(tips, curtype == 1 ? "Newbierecharge_003" : "Newbierecharge_011");
  SetText(cumuDay, "Newbierecharge_006", DaysReached());
  itemlist->Refresh();
  UpdateRedHot(RedDotType::NewbieRecharge);
}

int32_t UINewbierecharge::DaysReached() const {
  return int32_t(std::ranges::count_if(Utils::Table::Group(&DRNewbierecharge::Group, curtype), [](auto* row) {
    const int32_t* state = NewbieStateOf(row->Id);
    return state && *state != RechargeStep::kOpen;
  }));
}

std::vector<TaskLook> UINewbierecharge::Steps() const {
  const int32_t days = DaysReached();
  std::vector<TaskLook> steps;
  for (const DRNewbierecharge* row : Utils::Table::Group(&DRNewbierecharge::Group, curtype)) {
    const int32_t* state = NewbieStateOf(row->Id);
    TaskLook step{.id = row->Id,
                  .text = GetLanguageText("Newbierecharge_007", row->Priority),
                  .value = double(days),
                  .goal = double(row->Priority),
                  .award = row->Reward,
                  .jump = state ? kDiamondShelf : 0,
                  .openCaption = state ? "Newbierecharge_010" : "SevenDayTaskBtn_Lock"};
    if (state && *state == RechargeStep::kReached) step.state = ClaimState::Claimable;
    if (state && *state == RechargeStep::kTaken) step.state = ClaimState::Claimed;
    steps.push_back(std::move(step));
  }
  return steps;
}
