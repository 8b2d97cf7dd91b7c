// The seven-day challenge and the newcomers' gifts, played day by day.
#include "activity.pb.h"
#include "app/days_run.h"
#include "data/main/main_screen.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "data/tasks/novice_gifts.h"
#include "data/tasks/seven_day_challenge.h"
#include "localserver/tasks.h"
#include "tables/seven_day_tables.h"
#include "ui/widgets/tabs.h"

namespace {

using Const::TableDefine::Function;
using testing::Contains;
using testing::Not;

constexpr char kChallenge[] = "UISevenDayChallenge";

// The week is counted from the first level won, so the constructor wins it. Visit takes the days
// gone by since then: Visit(6) is the seventh day.
struct FirstWeek : PlayerDays {
  FirstWeek() {
    OpenAllFunctions(*run);
    WinLevel(*run, 1);  // begins the week
    run->Play(1);
  }
  static const proto::activity::SevenDays& Info() { return *Global<SevenDayChallenge>().SevenDaysInfo; }
  // Looks the tabs up afresh; the challenge must be open, or there is no screen to search.
  static Tabs& DayTabs() { return *Utils::UI::FindUI(kChallenge)->object().FindBelow<Tabs>(); }
  // Progress is raised by the task's type and not by its id, so other tasks of that type move on
  // too.
  void Do(const DRSevenDays& task) {
    run->Change(
        [&](auto& call) { RaiseTasks(call, proto::task::TaskMainType(task.TaskType), task.Require); });
  }
};

// Day by day the tasks are done, claimed with one tap and the day's dot goes out. The medals
// gathered on the way must then be enough for every box in the reward table.
TEST_F(FirstWeek, EachDayOpensItsTasksAndAllMedalsOpenAllBoxes) {
  EXPECT_TRUE(Global<Functions>().FuncUnLock(Function::SevenDays));  // without a restart
  for (int32_t day = 1; day <= 7; ++day) {
    if (day > 1) Visit(day - 1);
    for (const DRSevenDays* task : Utils::Table::Group(&DRSevenDays::Days, day)) Do(*task);
    EXPECT_TRUE(CheckRedDot(RedDotType::SevendaysChallenge, day));
    Open(kChallenge);
    DayTabs().Select(day);
    // Tomorrow's tab must refuse, so the current one stays on today.
    DayTabs().Select(day + 1);
    run->Play(1);
    EXPECT_EQ(DayTabs().Current(), day);
    Tap(*run, kChallenge, "OnClickTask");
    CloseAward(*run);
    EXPECT_FALSE(CheckRedDot(RedDotType::SevendaysChallenge, day)) << day;
  }
  Tap(*run, kChallenge, "OnClickMilestone");
  EXPECT_EQ(Info().get_rewards_size(), std::ssize(Utils::Table::LoadAll<DRSevenDaysReward>()));
  EXPECT_FALSE(CheckRedDot(RedDotType::SevendaysChallenge));
}

// Task 2 is done in time and paid on the eighth day; task 1 is done on that day, too late to
// count. Two days later the screen closes by itself and claims are refused as out of date.
TEST_F(FirstWeek, TasksStopCountingAfterSevenDaysAndPayForTwoMore) {
  const auto done = Utils::Table::Load<DRSevenDays>(2);
  Do(*done);
  int jumps = 0;
  Visit(7);
  Global<MainScreen>().Skip.Add(Owner(run->ears), [&](auto&) { ++jumps; });
  Do(*Utils::Table::Load<DRSevenDays>(1));
  EXPECT_EQ(RefusalOf({"rpc_get_seven_day_award", 1}), "PreNotFinish");
  EXPECT_TRUE(engine::Finish(Global<SevenDayChallenge>().PrcReceiveSevenDays(2), 0.1));
  Open(kChallenge);
  EXPECT_THAT(run->Texts(kChallenge), Contains("Rewards end in"));
  // Task 1 is unfinished, but with the week over its button must no longer send the player off to
  // do it.
  Tap(*run, kChallenge, "OnClickTask");
  EXPECT_EQ(jumps, 0);
  run->app.PassBy(2 * 86'400);
  run->Play(3);
  EXPECT_FALSE(Utils::UI::IsOpen(kChallenge));
  Visit(9);
  EXPECT_FALSE(Global<Functions>().FuncUnLock(Function::SevenDays));
  EXPECT_EQ(RefusalOf({"rpc_get_seven_day_award", 3}), "OutDate");
}

TEST_F(FirstWeek, ATaskThatAnUpdateHasEasedCanBeClaimed) {
  EXPECT_EQ(RefusalOf({"rpc_get_seven_day_award", 1}), "PreNotFinish");
  // Changes the loaded row in place, as an update of the tables would. Asking for the info again
  // lets the server compare the old progress with the new goal.
  const_cast<DRSevenDays&>(*Utils::Table::Load<DRSevenDays>(1)).Require = 0;
  Await(Global<SevenDayChallenge>().PrcGetSevenDaysInfo());
  EXPECT_EQ(RefusalOf({"rpc_get_seven_day_award", 1}), "");
}

TEST_F(FirstWeek, EveryTaskLeadsSomewhere) {
  int jumps = 0;
  Global<MainScreen>().Skip.Add(Owner(run->ears), [&](auto&) { ++jumps; });
  for (const DRSevenDays& task : Utils::Table::LoadAll<DRSevenDays>()) {
    Global<MainScreen>().UIMainSkip(task.Jump);
    // exchange sets the counter back to 0, so each task has to bring about exactly one jump of its
    // own.
    EXPECT_EQ(std::exchange(jumps, 0), 1) << task.Id;
  }
}

TEST_F(FirstWeek, RefusesWhatIsNotDue) {
  // Done but not yet open: the first case below must be refused because of the day, not for lack
  // of progress.
  Do(*Utils::Table::Load<DRSevenDays>(3));  // of day 2
  // Claimed once here, so that the same gift is refused as already received below.
  EXPECT_EQ(RefusalOf({"rpc_novice_sign_award", 1}), "");
  const std::pair<Call, const char*> cases[] = {
      {{"rpc_get_seven_day_award", 3}, "PreNotFinish"},
      {{"rpc_get_seven_day_onekey_award", R"({"taskId":999})"}, "BadInput"},
      {{"rpc_get_seven_day_medal_award", 1}, "PreNotFinish"},
      {{"rpc_novice_sign_award", 1}, "AlreadyRecieved"},
      {{"rpc_novice_sign_award", 2}, "PreNotFinish"},
  };
  for (const auto& [call, refusal] : cases) EXPECT_EQ(RefusalOf(call), refusal) << call.id;
}

TEST_F(FirstWeek, MissedGiftsWaitAndTheLastOneClosesTheCalendar) {
  Open("UINewbie");
  Tap(*run, "UINewbie", "OnClickReceiveBtn");
  CloseAward(*run);
  EXPECT_FALSE(CheckRedDot(RedDotType::NewbieSignIn));
  EXPECT_THAT(run->Texts("UINewbie"), Not(Contains("Claim")));
  // On the seventh day gifts 2 to 7 are all due, one for each tap. The dot stays lit until the
  // last, which also closes the screen.
  Visit(6);
  Open("UINewbie");
  for (int day = 2; day <= 7; ++day) {
    EXPECT_TRUE(CheckRedDot(RedDotType::NewbieSignIn));
    Tap(*run, "UINewbie", "OnClickReceiveBtn");
    CloseAward(*run);
  }
  EXPECT_FALSE(Utils::UI::IsOpen("UINewbie"));
  EXPECT_FALSE(Global<Functions>().FuncUnLock(Function::NoviceSignIn));
}

// The close button is also a claim, so an award follows although no claim button was pressed.
TEST_F(FirstWeek, ClosingTheSignInScreenClaimsTodaysReward) {
  Open("UISignIn");
  Tap(*run, "UISignIn", "OnClickCloseBtn");
  CloseAward(*run);
  EXPECT_FALSE(CheckRedDot(RedDotType::SignIn));
}

}  // namespace
