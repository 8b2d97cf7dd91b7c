#pragma once
// Where tests of activities begin: a player who is far enough for all of them, on a day on which one runs.
//
//   TEST_F(ActivityScreens, TheWheelTurns) {
//     EnterActivity(3001);
//     Open("UIWheelDraw");
//   }
#include "app/player_steps.h"
#include "data/activities/activities.h"
#include "data/social/mailbox.h"
#include "framework/enumerations/activities.h"
#include "localserver/schedule.h"
#include "mail.pb.h"
#include "tables/activity_tables.h"
#include "ui/framework/logic_ui_base.h"
#include "ui/framework/visit.h"
#include "ui/screens/activities/activity_pages.h"
#include "ui/screens/activities/new_activity.h"
#include "ui/widgets/tabs.h"
#include "util/time_help.h"

// What the mails bring that lists send when they end.
inline IntMap MailedAfterEvents() {
  IntMap all;
  const auto mails = Global<Mailbox>().EmailInfo->mails();
  for (const auto& header : mails)
    if (header.mail_id() == "Activity_EndMail")
      AddGoods(all, AttachmentsOf(*Await(Global<Mailbox>().RpcCheckEmailContent(header.uid()))));
  return all;
}

// `Fixture` has the member `run`: a PlayerRun, or a run that can also fight.
template <class Fixture>
struct WithActivities : Fixture {
  using Fixture::run;

  WithActivities() { OpenAllFunctions(run); }

  // Moves the clock to noon of the first day of the activity's next run, and logs in.
  void EnterActivity(int32_t id) {
    const DRActivityList& activity = *Utils::Table::Load<DRActivityList>(id);
    const int64_t now = Utils::TimeHelp::CurTime();
    auto window = localserver::NextRunOf(activity, now).value();
    if (window.begin < now) window = localserver::NextRunOf(activity, window.end).value_or(window);
    if (window.begin > now) WaitUntil(window.begin + Utils::TimeHelp::day / 2);
    LogInAgain();
  }
  // The player stays logged in, and his screens stay open.
  void WaitUntil(int64_t stamp) {
    const auto seconds = double(stamp - Utils::TimeHelp::CurTime());
    if (seconds > 0) run.app.PassBy(seconds);
    run.Play(2);
  }
  void WaitForEndOf(int32_t id) { WaitUntil(Global<Activities>().Listed(id).end); }
  void NextDay() {
    WaitUntil(Utils::TimeHelp::CurTime() + Utils::TimeHelp::day);
    LogInAgain();
  }
  // What a purchase does to the activities, without its goods.
  void PayDollars(float dollars) {
    DeliverPurchase(dollars);
    LogInAgain();
  }
  // The same while his screens stay open.
  void DeliverPurchase(float dollars) {
    run.Change([dollars](auto& call) {
      for (auto* group : localserver::Groups())
        if (group->paid) group->paid(call, dollars);
    });
  }
  void LogInAgain() { run.Login(); }

  void Open(const char* screen, std::any parameter = {}) {
    if (!parameter.has_value()) parameter = Utils::UI::DefaultParameter();
    Utils::UI::OpenUI(screen, std::move(parameter));
    run.Play(1);
  }
  // Opens the activity's host on its page. Returns the host's name.
  const char* OpenPageOf(int32_t id) {
    using Const::TableDefine::ActivityType;
    const DRActivityList& activity = *Utils::Table::Load<DRActivityList>(id);
    const bool festival = ActivityType(activity.ActivityType) == ActivityType::Festivate;
    const char* host = festival ? "UIFestivalActivity" : "UINewActivity";
    Open(host,
         festival ? std::any() : Utils::UIParameter::UINewActivity{{}, ActivityType(activity.ActivityType)});
    ChooseTab(host, PageOf(activity));
    return host;
  }
  static Const::TableDefine::FestivalActivityType PageOf(const DRActivityList& activity) {
    using Page = Const::TableDefine::FestivalActivityType;
    const auto kind = Page(activity.Type);
    if (kind == Page::DoubleShop) return Page::DoubleChallenge;
    return kind == Page::GachaTimesAward ? Page::Gacha : kind;
  }
  void ChooseTab(const char* host, Const::TableDefine::FestivalActivityType page) {
    ASSERT_TRUE(Utils::UI::IsOpen(host));
    ASSERT_TRUE(FindActivityPage(page))
        << "ui/screens/activities/activity_pages.cpp has no page for kind " << int32_t(page);
    Utils::UI::FindUI(host)->object().FindBelow<Tabs>()->Select(int32_t(page));
    run.Play(1);
  }
};
using ActivityScreens = WithActivities<PlayerScreens>;
