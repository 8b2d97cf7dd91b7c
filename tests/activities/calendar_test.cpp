// The server's calendar of activities, and what the client reads from it.
#include <set>

#include "activities/activity_run.h"
#include "data/activities/festival.h"
#include "tables/trial_level_tables.h"
#include "ui/screens/activities/festival_activity_base.h"
#include "util/scene_search.h"
#include "util/text.h"

namespace {

using Const::TableDefine::FestivalActivityType;
using Const::TableDefine::FestivalType;
using Utils::TimeHelp::day;

// Goes through 28 days, one by one, from a date in the past, from the tests' own day and from one
// 3,000 days later, so the calendar can't depend on the date on which the game is played.
TEST_F(ActivityScreens, SomeRunOnAnyDateAndAllWithinFourWeeks) {
  const auto& all = Utils::Table::LoadAll<DRActivityList>();
  for (const int64_t first : {kMidnight - 400 * day, kMidnight, kMidnight + 3'000 * day}) {
    std::set<int32_t> seen;
    for (int64_t now = first; now < first + 28 * day; now += day) {
      int running = 0;
      for (const DRActivityList& activity : all) {
        // The window is the one that runs now or else the next one, so its end must lie ahead
        // while its begin may lie on either side of `now`.
        const auto window = localserver::NextRunOf(activity, now).value();
        ASSERT_GT(window.end, now);
        if (window.begin > now) continue;
        EXPECT_EQ(window.begin % day, 0) << activity.Id;
        seen.insert(activity.Id);
        ++running;
      }
      EXPECT_GE(running, 3) << now;
    }
    // Each activity must have been running on at least one of the 28 days.
    EXPECT_EQ(std::ssize(seen), std::ranges::distance(all));
  }
}

TEST_F(ActivityScreens, TheShopsOfTwoEventsAreLoadedOneAfterTheOther) {
  constexpr int32_t kFrostShop = 1105;  // beside that of the hero event
  EnterActivity(kFrostShop);
  run.link->sent.clear();
  // Holds the answer back for half a second. The loop below stops at the first request, while its
  // answer is still on the way, and the second may follow only after that answer.
  run.link->delay = 0.5;
  Utils::Game::VisitorLogin();
  const auto asked = [&] { return run.link->Count("rpc/rpc_common_shop"); };
  for (int steps = 0; steps < 200 && asked() == 0; ++steps) run.Play(0.1);
  EXPECT_EQ(asked(), 1);
  run.Play(1);
  EXPECT_EQ(asked(), 2);
}

TEST_F(ActivityScreens, AFestivalIsListedInItsWindowAndEndsWithIt) {
  constexpr int32_t kFrostCards = 1104;
  auto& activities = Global<Activities>();
  EXPECT_EQ(activities.Open(FestivalActivityType::PayBack).id, 3501);
  // The id 0 means that no activity of this kind is running.
  EXPECT_EQ(activities.Open(FestivalActivityType::TurnCard).id, 0);
  EnterActivity(kFrostCards);
  EXPECT_EQ(activities.Open(FestivalActivityType::TurnCard).id, kFrostCards);
  EXPECT_EQ(GetOpenFestivalType(), FestivalType::Christmas);
  WaitForEndOf(kFrostCards);
  EXPECT_EQ(activities.Open(FestivalActivityType::TurnCard).id, 0);
  EXPECT_EQ(GetOpenFestivalType(), FestivalType::None);
  EnterActivity(kFrostCards);
  EXPECT_EQ(activities.Open(FestivalActivityType::TurnCard).id, kFrostCards) << "four weeks later";
}

TEST_F(ActivityScreens, TheFirstKnownFestivalOfTheServersListGivesTheLook) {
  // 7 is no known festival, so the next entry decides. 1201 stands before 1101 here, which shows
  // that the order of the list counts and not that of the ids.
  Global<Activities>().Read(R"({"infos":{"7":{"endTime":"9999999999"},"1201":{"endTime":"9999999999"},
                                         "1101":{"endTime":"9999999999"}}})");
  EXPECT_EQ(GetOpenFestivalType(), FestivalType::Flower);
  Global<Activities>().Read(R"({"infos":{"2901":{"endTime":"9999999999"},"1201":{"endTime":"9999999999"}}})");
  EXPECT_EQ(GetOpenFestivalType(), FestivalType::Flower) << "a lucky draw has none";
  // The list read next names no festival, so the look has to come from the dates in the table of
  // pictures.
  WaitUntil(Utils::Table::Load<DRUIImg>(int32_t(FestivalType::NewYear))->StartTime);
  Global<Activities>().Read(R"({"infos":{"2901":{"endTime":"9999999999"}}})");
  EXPECT_EQ(GetOpenFestivalType(), FestivalType::NewYear) << "by the calendar";
}

TEST_F(ActivityScreens, DoubledChallengesFollowTheirPhases) {
  constexpr int32_t kDoubleChallenge = 1210;
  auto& activities = Global<Activities>();
  EXPECT_TRUE(activities.GetDoubleChallengeWelfare().empty());
  EnterActivity(kDoubleChallenge);
  // The first phase doubles two challenges and the second, two days after the begin, three others.
  // The open screen must show as many marks as the list has entries: 2, then 3, then 0.
  EXPECT_EQ(activities.GetDoubleChallengeWelfare(), (IntList{2, 21}));
  Open("UIChallenge");  // stays open and follows them
  const auto marks = [] {
    return std::ranges::count(PlayerRun::Texts("UIChallenge"),
                              Utils::Text::GetLanguageText("Challenge_Double"));
  };
  EXPECT_EQ(marks(), 2);
  WaitUntil(activities.Listed(kDoubleChallenge).begin + 2 * day);
  EXPECT_EQ(activities.GetDoubleChallengeWelfare(), (IntList{4, 5, 6}));
  EXPECT_EQ(marks(), 3);
  WaitForEndOf(kDoubleChallenge);
  EXPECT_TRUE(activities.GetDoubleChallengeWelfare().empty());
  EXPECT_EQ(marks(), 0);
}

TEST_F(ActivityScreens, TheEntryOfAFestivalThatBeginsMeanwhileShowsItsPicture) {
  Open("UIMain");
  Object& main = Utils::UI::FindUI("UIMain")->object();
  for (const int32_t festival : {1101, 1201}) {
    const DRActivityList& activity = *Utils::Table::Load<DRActivityList>(festival);
    // WaitUntil doesn't log in again, so the main screen stays open over the begin of the festival
    // and has to change its picture by itself.
    WaitUntil(localserver::NextRunOf(activity, Utils::TimeHelp::CurTime())->begin);
    run.Play(3);
    const auto& pictures = main.FindBelow<FestivalActivityMainEntry>()->FestivalArtRoots;
    EXPECT_TRUE(pictures.at(size_t(activity.EntranceType))->ActiveInTree()) << festival;
  }
}

}  // namespace
