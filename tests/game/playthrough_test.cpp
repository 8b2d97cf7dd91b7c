// A new guest plays the game from its first tap, three sittings a day. PLAYTHROUGH_LEVELS=30 asks for more
// than the levels of the tutorial and prints the day of each; PLAYTHROUGH_DAYS=14 lets him come back until
// then; PLAYTHROUGH_SEED gives him other luck.
#include <gtest/gtest.h>

#include "data/player/functions.h"
#include "data/tutorial/guide_component.h"
#include "framework/enumerations/activities.h"
#include "game/scripted_player.h"
#include "localserver/tasks.h"
#include "tables/function_unlock_tables.h"
#include "tables/task_tables.h"
#include "util/table.h"

namespace {

// The running number of a sitting gives both day and hour: sitting 4 falls on day 4 / 3 = 1,
// counted from 0, at kSittingHours[4 % 3], which is 13.
constexpr int kSittingHours[] = {8, 13, 20};
constexpr int kMostDays = 30, kMostDaysOnALevel = 2;
constexpr int kLevelsOfTheFirstHour = 10, kMostTaps = 10;  // that the game asks for between two battles
constexpr size_t kMostWindows = 2;                         // that open by themselves when he comes back,
constexpr int kReturnsToOneMore = 10;                      // but for one return in so many
constexpr int32_t kLevelsWonAtOnce = 3, kLastLevelOfTutorial = 9, kLastLevel = 30;

void ExpectTutorialDone() {
  for (const DRGuide& step : Utils::Table::LoadAll<DRGuide>())
    EXPECT_FALSE(Global<GuideComponent>().IsDue(step.Id)) << "tutorial step " << step.Id;
}

// Needs the server's call context, so the test hands it to game.OnServer instead of calling it. A
// total of 0 for a task's MainType fails, and the message names the task.
void ExpectEverydayTasksCounted(localserver::CallContext& call) {
  using enum Const::TableDefine::TaskType;
  for (const auto type : {MainLineTask, DailyTask, WeeklyTask, Achievement})
    for (const DRTask* task : Utils::Table::Group(&DRTask::Type, int32_t(type)))
      EXPECT_GT(localserver::TaskTotal(call, task->MainType), 0) << "task " << task->Id;
}

TEST(Playthrough, AGuestWinsLevelAfterLevel) {
  const auto last = int32_t(EnvironmentOr("PLAYTHROUGH_LEVELS", kLastLevelOfTutorial));
  WholeGame game(EnvironmentOr("PLAYTHROUGH_SEED", 1));
  ScriptedPlayer player(game);
  int32_t next = 1;
  const auto days = EnvironmentOr("PLAYTHROUGH_DAYS", 0);
  // Goes on until both wishes are met, the last level won and the asked days reached. A failure
  // ends the loop after the sitting in which it happened.
  for (int sitting = 0; (next <= last || game.Day() < days) && !HasFailure(); ++sitting) {
    const int day = sitting / std::ssize(kSittingHours),
              hour = kSittingHours[sitting % std::ssize(kSittingHours)];
    // Running out of days is not reported here: the comparison of next with last after the loop
    // tells whether he got far enough.
    if (day == kMostDays) break;
    // The clock must not go back: if the sitting before ran past the planned hour, he returns at
    // the time when it ended.
    if (sitting > 0)
      game.Restart(
          std::max(game.Time(), WholeGame::kFirstMidnight + day * WholeGame::kDay + hour * WholeGame::kHour));
    player.Sit(last);
    game.Keep("day" + std::to_string(game.Day()));
    next = player.NextLevel();
    EXPECT_EQ(game.Disagreement(), "");
  }
  EXPECT_GT(next, last);
  if (last >= kLastLevelOfTutorial) {
    ExpectTutorialDone();
    game.OnServer(ExpectEverydayTasksCounted);
  }
  // Rows with a State of 0 pass unasked.
  if (last >= kLastLevel)
    for (const DRFunctionCfg& function : Utils::Table::LoadAll<DRFunctionCfg>())
      EXPECT_TRUE(!function.State || Global<Functions>().HasOpened(Functions::Function(function.Id)))
          << function.Describe;
  if (std::getenv("PLAYTHROUGH_LEVELS")) PrintBreaks(player.breaks), player.ledger.Print();
  int returns = 0;
  std::vector<StringList> crowded;
  for (const BreakRecord& b : player.breaks) {
    if (b.next_level <= kLevelsOfTheFirstHour + 1)
      EXPECT_LE(b.taps, kMostTaps) << "before level " << b.next_level;
    // One crowded return is allowed for every ten: 25 returns bear two of them, as 2 * 10 <= 25,
    // and fewer than ten bear none.
    returns += b.after_start;
    if (b.after_start && b.windows.size() > kMostWindows) crowded.push_back(b.windows);
  }
  EXPECT_LE(std::ssize(crowded) * kReturnsToOneMore, returns) << testing::PrintToString(crowded);
  EXPECT_EQ(Hoards(player.breaks, player.ledger), StringList());
  int day_before = 1;
  for (const auto& [level, record] : player.levels) {
    // Fight() uses entry 0 for battles that are not at his next level, so it says nothing about
    // progress.
    if (level == 0) continue;
    if (std::getenv("PLAYTHROUGH_LEVELS"))
      std::printf("level %2d: day %2d, %2d tries, attack %5d, wall %5d with %3.0f%% left\n", level,
                  record.day, record.tries, record.attack, int(record.wall), 100 * record.wall_left);
    // The exchange yields the day of the level before and stores this one for the next pass, which
    // relies on the map's rising order. After level 4 on day 3, level 5 may come on day 5 but not
    // on day 6.
    EXPECT_LE(record.day - std::exchange(day_before, record.day), kMostDaysOnALevel) << "level " << level;
    if (level <= kLevelsWonAtOnce) EXPECT_EQ(record.tries, 1) << "level " << level;
  }
  if (std::getenv("PLAYTHROUGH_LEVELS")) PrintMet(player.fights);
  std::set<std::string> complaints;
  for (const engine::LogLine& line : game.complaints) complaints.insert(line.text);
  EXPECT_EQ(complaints, std::set<std::string>());
}

}  // namespace
