// The screen of idle rewards: what the patrol has gathered since the last claim, and in two more tabs the
// posts where heroes train and research.
#include "consts.pb.h"
#include "data/idle/patrol_income.h"
#include "data/idle/placements.h"
#include "data/levels/levels.h"
#include "data/offers/privileges.h"
#include "data/player/functions.h"
#include "framework/constants.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "protocol/int_map.h"
#include "tables/idle_reward_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/screens/idle/placement_list.h"
#include "ui/screens/idle/post_state.h"
#include "ui/screens/idle/quick_patrol_panel.h"
#include "ui/widgets/tabs.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/text.h"
#include "util/time_help.h"

using Const::TableDefine::Function;
using Const::TableDefine::IdleType;

struct DataUIPatrol {
  bool fresh = false;  // the level record has just been read
};

class ControllerUIPatrol : public IUIDisplayDataController<DataUIPatrol> {
  Task<> OnInitDisplayData() override {
    // The answer about the posts is not kept: OnInitDisplay checks whether PlacementInfo is loaded
    // instead. Only the answer about the levels is passed on, as fresh.
    Task<bool> posts = Global<Placements>().InitPlacementInfo(false);
    DisplayData->fresh = co_await Global<Levels>().RpcLevelInfo(false);
    co_await posts;
  }
};

// Two server records feed this screen, one for the patrol and one for the posts, and each has its
// own time for the next question. OnUpdate1S compares both with the clock and sends the requests.
// The answers are not drawn by the requests themselves: a changed record calls RefreshData or
// ShowPosts, which redraw and work out the next time.
class UIPatrol : public UIDisplay<DataUIPatrol> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;
  Task<> OnClickGetBtn();
  void OpenFast();

  Ref<OSAGridAdapter> List;
  Ref<Object> expected;  // pictures of what it brings, while there is nothing yet
  Ref<Label> title, TimeText, GoldNum, ExpNum, rewardText;
  Ref<UILogicButton> rewardBtn;
  Ref<QuickPatrolPanel> FastObj;
  Ref<Object> patrolInfo;
  Ref<IdlePlacementInfo> insInfo, trainingInfo;
  Ref<Tabs> btnlist;
  DESCRIBE(List, expected, title, TimeText, GoldNum, ExpNum, rewardText, rewardBtn, FastObj, patrolInfo,
           insInfo, trainingInfo, btnlist)
  ACTIONS(OnClickGetBtn, OpenFast)

 private:
  void ShowRates();
  void InitBtn();
  void UpdateBtn(int32_t tab);
  void ShowPosts();
  Task<> GetServerData();
  Task<> AskForPosts();
  void RefreshData();
  void ShowTime();

  Row<DRPatrol> CurTable{};
  // Set by the first RefreshData and not cleared again. Until then the time stays empty, and
  // neither claiming nor the quick patrol is possible.
  bool getSerData = false;  // the level record is fresh
  // True while GetServerData waits, so that the tick does not start a second request.
  bool getSerDataing = false;
  // When to ask the server for more of the patrol, and of the posts. 0: not before the player acts.
  int64_t next_round_ = 0, next_output_ = 0;
};
SCREEN(UIPatrol);

namespace {

using namespace Utils::TimeHelp;

constexpr int64_t kAskAgainAfter = minute;  // when there was no answer

// InitBtn numbers the tabs by IdleType and UpdateBtn uses the tab number as an index here, so the
// rows must stand in the order of the IdleType values.
constexpr struct {
  IdleType type;
  Function function;
  const char* title;
  const char* page;  // in analytics
} kTabs[] = {
    {IdleType::Patrol, Function::Patrol, "Function_6", nullptr},
    {IdleType::Training, Function::Training, "Idle_Training", "11-1"},
    {IdleType::Institute, Function::Institute, "Function_96", "11-2"},
};

const proto::user::LevelInfo& Info() { return *Global<Levels>().LevelInfo; }
// Not below 0, in case the local clock is behind the time of the last claim.
int64_t Elapsed() { return std::max<int64_t>(CurTime() - Info().patrol_last(), 0); }
int64_t MaxTime() { return Const::GetTableConst(proto::consts::PatrolMaxGainTime); }

float BonusPercent() {
  return Global<Privileges>().GetPrivilege(Const::TableDefine::PrivilegeType::PatrolIncome);
}

IntMap Found() { return WithPatrolBonus(ToIntMap(Info().patrol_reward()), BonusPercent()); }

void ShowIncome(const Ref<Label>& label, int32_t hourly) {
  std::string text = std::to_string(hourly);
  // The bonus is cut down to a whole number: 20 percent of 150 adds +30, while 1 percent of 50 is
  // 0.5, becomes 0 and is left out.
  if (const auto bonus = int32_t(double(BonusPercent()) * hourly / 100); bonus > 0)
    text += Utils::String::GetColorString("+" + std::to_string(bonus), "#84ff00");
  SetText(label, "OfflineEarningsPanel_Time_H", text);
}

}  // namespace

void UIPatrol::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-7");
  ShowRates();
  Global<Levels>().LevelInfo.Changed.Add(Owner(*this), [this](auto&) { RefreshData(); });
  InitBtn();
  Global<Placements>().PlacementInfo.Changed.Add(Owner(*this), [this](auto&) { ShowPosts(); });
  // Needs the tabs that InitBtn has just made, because it sets their dots. The next line must come
  // after it, since ShowPosts resets next_output_.
  ShowPosts();
  if (!Global<Placements>().PlacementInfo.Loaded()) next_output_ = CurTime() + kAskAgainAfter;
  // RefreshData sets the time of the next round itself. Without a fresh record the time label
  // stays empty and the server is asked again after kAskAgainAfter.
  if (DisplayData->fresh) return RefreshData();
  ShowTime();
  next_round_ = CurTime() + kAskAgainAfter;
}

void UIPatrol::ShowRates() {
  CurTable = GetDRPatrol();
  ShowIncome(GoldNum, CurTable ? CurTable->Display1 : 0);
  ShowIncome(ExpNum, CurTable ? CurTable->Display2 : 0);
}

void UIPatrol::InitBtn() {
  std::vector<TabInfo> tabs;
  // The patrol tab is there in any case; the others need their function unlocked.
  for (auto& tab : kTabs)
    if (tab.type == IdleType::Patrol || Global<Functions>().FuncUnLock(tab.function))
      tabs.push_back({int32_t(tab.type), tab.title});
  // Has to be read before the vector is moved away. With the patrol alone there is nothing to
  // switch between, so the bar is hidden.
  const bool any = tabs.size() > 1;
  btnlist->SetTabs(std::move(tabs), {this, &UIPatrol::UpdateBtn});
  SetObjActive(btnlist, any);
}

void UIPatrol::UpdateBtn(int32_t tab) {
  const auto& row = kTabs[tab];
  SetText(title, row.title);
  SetObjActive(patrolInfo, row.type == IdleType::Patrol);
  SetObjActive(trainingInfo, row.type == IdleType::Training);
  SetObjActive(insInfo, row.type == IdleType::Institute);
  if (row.page) ChannelLogic::SendShuShuPageEvent(row.page);
}

// A tab has a dot while something waits at one of its posts.
void UIPatrol::ShowPosts() {
  next_output_ = 0;
  for (const auto& row : kTabs) {
    const TabItem* tab = btnlist->Item(int32_t(row.type));
    // A locked function has no tab, so its posts neither get a dot nor cause a request.
    if (!tab || row.type == IdleType::Patrol) continue;
    const auto& posts = Utils::Table::Group(&DRIdlePlacement::Type, int32_t(row.type));
    tab->dot->SetData(
        std::ranges::any_of(posts, [](const auto* post) { return PostStateOf(*post).HasReward(); }));
    // Keeps the earliest output of all posts. As 0 means none yet, it can't simply go into the
    // minimum: outputs at 500 and then 300 give 500 and then 300.
    for (const auto* post : posts)
      if (const int64_t next = NextOutput(*post); next > 0)
        next_output_ = next_output_ > 0 ? std::min(next_output_, next) : next;
  }
}

Task<> UIPatrol::GetServerData() {
  const BusyScope busy(getSerDataing);
  // Cleared before the request and not after it, because RefreshData may set a new time when the
  // record changes.
  next_round_ = 0;
  const bool answered = co_await Global<Levels>().RpcLevelInfo(false);
  if (!answered) next_round_ = CurTime() + kAskAgainAfter;
}

Task<> UIPatrol::AskForPosts() {
  // There is no busy flag here; clearing the time is what keeps the following ticks from asking
  // again.
  next_output_ = 0;
  auto& posts = Global<Placements>();
  const bool answered = co_await posts.InitPlacementInfo(!posts.PlacementInfo.Loaded());
  if (!answered) next_output_ = CurTime() + kAskAgainAfter;
}

void UIPatrol::RefreshData() {
  getSerData = true;
  ShowRates();  // a card may have ended
  const IntMap found = Found();
  List->SetItems(ItemModels(found));
  SetObjActive(expected, found.empty());
  const int64_t round = CurTable ? CurTable->SingleTime : 0;
  const bool grows = round > 0 && Elapsed() < MaxTime();
  // The end of the round now running: last claim at 5000, rounds of 300 and a clock at 5700 give
  // 700 / 300 + 1 = 3, so 5900. Once the maximum time is reached nothing more is gathered, and 0
  // stops the questions until the record changes.
  next_round_ = grows ? Info().patrol_last() + (Elapsed() / round + 1) * round : 0;
  ShowTime();
}

void UIPatrol::OnUpdate1S(float) {
  ShowTime();
  // The comparison is strict, so the question goes out only after the second in which the round
  // ends.
  if (next_round_ > 0 && CurTime() > next_round_ && !getSerDataing) Spawn(GetServerData());
  if (next_output_ > 0 && CurTime() > next_output_) Spawn(AskForPosts());
}

void UIPatrol::ShowTime() {
  if (!getSerData || !CurTable) return SetTextEx(TimeText, "");
  // As on the cards of the posts, the text for the maximum does not appear before a full hour.
  if (Elapsed() < std::max(hour, MaxTime()))
    SetText(TimeText, "OfflineEarningsPanel_TimeTitle", CountDownTimeToString(Elapsed(), true));
  else
    SetText(TimeText, "OfflineEarningsPanel_TimeTitleMax");

  // A claim needs one full round. With a round of 600 and 450 elapsed the button is grey and
  // counts down from 150; at 600 it can be pressed.
  const int64_t wait = CurTable->SingleTime - Elapsed();
  rewardBtn->SetButtonState(wait <= 0);
  if (wait > 0)
    SetTextEx(rewardText, CountDownTimeToString(wait, false));
  else
    SetText(rewardText, "MissionBox_Get");
}

Task<> UIPatrol::OnClickGetBtn() {
  // The button goes by the clock alone, but the record may still be without a reward when the
  // first round has just ended, so that is tested here as well.
  if (!getSerData || !CurTable || Elapsed() < CurTable->SingleTime || Info().patrol_reward().empty())
    co_return Utils::UI::OpenUITips("NoPatRolearning", true);
  co_await RequestPatrol(Levels::PatrolGain::Collect, Found());
}

void UIPatrol::OpenFast() {
  // The panel dereferences the table row and takes the number of patrols left from the level
  // record, so both must be there before it opens.
  if (getSerData && CurTable && Global<Functions>().FuncUnLock(Function::RapidPatrol, 0, true))
    FastObj->Open(CurTable);
}
