// The two screens that host the pages of activities: that of the festival, and that of the draw events.
#include "data/activities/festival.h"
#include "framework/tips.h"
#include "ui/screens/activities/activity_gacha.h"
#include "ui/screens/activities/activity_pages.h"
#include "ui/screens/activities/new_activity.h"
#include "ui/screens/activities/pass_page.h"
#include "ui/screens/offers/purchase_battlepass.h"
#include "ui/widgets/draw.h"

using Const::TableDefine::ActivityType;
using Const::TableDefine::FestivalActivityType;

using DataUIFestivalActivity = Utils::UIParameter::UIFestivalActivity;
using ControllerUIFestivalActivity = CopyController<DataUIFestivalActivity, DataUIFestivalActivity>;

// The festival screen. Its pages get UpdatePage as their action for an ended activity, so the
// title, tabs and pages are all laid out again from what still runs. When nothing with a page is
// left, End closes the screen.
class UIFestivalActivity : public UIDisplay<DataUIFestivalActivity> {
 public:
  void OnInitDisplay() override { UpdatePage(); }
  void OnClickBackGround() override;

  Ref<Label> title;
  Ref<ActivityPages> pages;
  DESCRIBE(title, pages)

 private:
  void UpdatePage();
  void End();
  Task<> CloseAfterDraw();
};
SCREEN(UIFestivalActivity);

struct DataUINewActivity : Utils::UIParameter::UINewActivity {};
using ControllerUINewActivity = CopyController<DataUINewActivity, Utils::UIParameter::UINewActivity>;

// The screen for draw events, paid or not. Unlike the festival, it answers an ended activity by
// feeding only the current page again, and it lends its own full-screen panels to the pages that
// use them.
class UINewActivity : public UIDisplay<DataUINewActivity> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override;

  Ref<Label> title;
  Ref<ActivityPages> pages;
  Ref<GachaTimesAward> timesAward;
  Ref<PurchaseBattlepass> purchaseBattlePass;
  DESCRIBE(title, pages, timesAward, purchaseBattlePass)

 private:
  void HandOverPanels(FestivalActivityBase& page);
  void End();
};
SCREEN(UINewActivity);

namespace {

// In seconds. The festival screen sets no delay and so has 0.
constexpr float kLaterPagesDelay = 0.5f;

// By FestivalType.
constexpr const char* kFestivalNames[] = {"Function_93", "Activity_FrostFair", "Activity_LanternFestival",
                                          "Activity_FlowerFestival"};

}  // namespace

void UIFestivalActivity::UpdatePage() {
  const auto festival = size_t(GetOpenFestivalType());
  // A festival beyond the table takes the first name. The cast to size_t also turns a negative
  // value into a huge one, which ends up there too: -1 gives entry 0.
  SetText(title, kFestivalNames[festival < std::size(kFestivalNames) ? festival : 0]);
  const auto open = [] { return Global<Activities>().GetOpenActivityType(ActivityType::Festivate); };
  const ActivityPages::Host host{.dot = RedDotType::FestivalActivity,
                                 .open = open,
                                 .updatePage = {this, &UIFestivalActivity::UpdatePage},
                                 .failed = {this, &UIFestivalActivity::End}};
  // Open returns false when no running activity has a page, and has then changed nothing.
  if (!pages->Open(DisplayData->type, host)) End();
}

void UIFestivalActivity::End() {
  Utils::UI::OpenUITips("Tips_ActivityEnd", true);
  // The dot that leads here is worked out again, since the festival it announced is over.
  UpdateRedHot(RedDotType::FestivalActivity);
  Spawn(CloseAfterDraw());
}

Task<> UIFestivalActivity::CloseAfterDraw() {
  // Closing waits for a running draw, so that its result is not cut off.
  co_await AfterDraw();
  CloseSelf();
}

void UIFestivalActivity::OnClickBackGround() {
  if (!ClickLock::Held()) CloseSelf();
}

// Also runs when a jump asks the open screen for another page.
void UINewActivity::OnRefreshView(const std::any&) {
  const bool paid = DisplayData->actType == ActivityType::PayGacha;
  SetText(title, paid ? "Main_PayActivity" : "Main_NewActivity");
  // The kind is captured by value because ActivityPages keeps this function and calls it again
  // when the connection is renewed, long after this method has returned.
  const auto open = [kind = DisplayData->actType] { return Global<Activities>().GetOpenActivityType(kind); };
  const ActivityPages::Host host{.dot = paid ? RedDotType::PayGachaActivity : RedDotType::NewActivity,
                                 .open = open,
                                 .laterPagesDelay = kLaterPagesDelay,
                                 .updatePage = {pages.Get(), &ActivityPages::FeedCurrentPage},
                                 .failed = {this, &UINewActivity::End},
                                 .loaded = [this](FestivalActivityBase& page) { HandOverPanels(page); }};
  if (!pages->Open(DisplayData->type, host)) End();
}

// Panels that cover the whole screen belong to the host.
void UINewActivity::HandOverPanels(FestivalActivityBase& page) {
  // Pages of other types match neither cast and are left as they are.
  if (auto* gacha = dynamic_cast<ActivityGacha*>(&page)) gacha->SetGachaTimesAward(timesAward);
  if (auto* pass = dynamic_cast<NewActivityBattlePass*>(&page))
    pass->SetPurchaseBattlepass(purchaseBattlePass);
}

void UINewActivity::End() {
  Utils::UI::OpenUITips("Tips_ActivityEnd", true);
  CloseSelf();
}

void UINewActivity::OnClickBackGround() {
  // The tap is ignored during a draw; it is not remembered for later.
  if (!ClickLock::Held()) CloseSelf();
}
