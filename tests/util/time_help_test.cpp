// The game's clock, its calendar, and how times are written.
#include "util/time_help.h"

#include <gtest/gtest.h>

#include "engine/core/log_book.h"
#include "engine/net/http.h"
#include "engine/services/localization.h"
#include "engine/ui/graphic.h"
#include "framework/build_settings.h"

using namespace engine;
using namespace Utils::TimeHelp;

namespace {

// A bare date has 10 characters and gets midnight UTC; longer text already holds a time and needs
// just the Z. Unreadable text gives 0, so a mistyped date fails here, and the epoch itself can't
// be passed.
int64_t At(const std::string& date) {
  const int64_t stamp = GetServerInfoTimeStamp(date + (date.size() > 10 ? "Z" : "T00:00:00Z"));
  EXPECT_NE(stamp, 0) << date;
  return stamp;
}

}  // namespace

// Steps before the first server answer leave the clock at 0. Afterwards 2.5 seconds read as 2, yet
// the half second is kept: 2.5 + 60 + 0.5 makes 63, where a clock that dropped it would show 62.
TEST(TimeHelp, TheClockRunsOnBetweenAnswers) {
  App app;
  for (int i = 0; i < 5; ++i) app.Step(0.5);
  EXPECT_EQ(CurTime(), 0);
  GetServerTime(1'000'000'000);
  for (int i = 0; i < 5; ++i) app.Step(0.5);
  EXPECT_EQ(CurTime(), 1'000'000'002);
  app.PassBy(60);  // in the background
  app.Step(0.5);
  EXPECT_EQ(CurTime(), 1'000'000'063);
}

TEST(TimeHelp, AWebPageTellsTheTimeUntilTheServerDoes) {
  App app({.unix_ms = 5'000'000, .utc_offset = 3600, .data = ""});
  App::State<LogBook>().quiet = true;
  // The call reports failure but still sets the clock from the device: 5,000,000 ms are 5000
  // seconds, plus the zone's 3600.
  EXPECT_FALSE(Finish(GetWebTime(app.Lifetime())));
  EXPECT_EQ(CurTime(), 5000 + 3600);

  App::State<BuildSettings>().TimeUrl = "https://page.example/";
  EXPECT_FALSE(Finish(GetWebTime(app.Lifetime())));  // nobody there
  EXPECT_EQ(CurTime(), 5000 + 3600);
  // Both dates name the same instant, 06:13:20 at +0800 being 22:13:20 GMT the day before, so the
  // zone has to be honoured.
  for (auto* date : {"Tue, 14 Nov 2023 22:13:20 GMT", "Wed, 15 Nov 2023 06:13:20 +0800"}) {
    App::State<Http>().Route(app.Lifetime(), "https://page.example/", [=](const HttpRequest&) {
      return HttpAnswer{.reached = true, .status = 200, .headers = {{"DATE", date}}};
    });
    EXPECT_TRUE(Finish(GetWebTime(app.Lifetime())));
    EXPECT_EQ(CurTime(), 1'700'000'000) << date;
    // Moves the clock away, so that the second date can't pass on what the first one left behind.
    GetServerTime(1);
  }
}

// Weeks begin on Monday: 31 December 2024 and 1 January 2025 share one that began on 30 December.
// A stamp one date ahead of the clock doesn't count as another period, even across the end of a
// month, but two dates ahead is another day.
TEST(TimeHelp, PeriodsAreWholeDates) {
  App app;
  const struct {
    const char *now, *then;
    bool day, week, month;  // another one?
  } cases[] = {
      {"2023-11-14T22:13:20", "2023-11-14", false, false, false},
      {"2023-11-14", "2023-11-13T23:59:59", true, false, false},
      {"2023-11-14", "2023-10-14", true, true, true},            // the same day of another month
      {"2023-11-14", "2022-11-14", true, true, true},            // and of another year
      {"2023-11-13", "2023-11-12T23:59:59", true, true, false},  // Monday after Sunday
      {"2024-01-01", "2023-12-31", true, true, true},            // a Monday
      {"2025-01-01", "2024-12-31", true, false, true},           // a Wednesday
      {"2024-03-01", "2024-02-29", true, false, true},
      {"2023-11-14", "2023-11-15T23:59:59", false, false, false},  // the clock was set back
      {"2023-11-30", "2023-12-01", false, false, false},
      {"2023-11-14", "2023-11-16", true, false, false},  // a wrong date
  };
  for (auto& c : cases) {
    SCOPED_TRACE(std::string(c.now) + " after " + c.then);
    GetServerTime(At(c.now));
    EXPECT_EQ(AnotherDay(At(c.then)), c.day);
    EXPECT_EQ(AnotherWeek(At(c.then)), c.week);
    EXPECT_EQ(AnotherMonth(At(c.then)), c.month);
    EXPECT_FALSE(AnotherPeriod(Period::None, At(c.then)));
  }
  // The end is the first moment of the next period, so Monday the 13th and Sunday the 19th both
  // lead to Monday the 20th.
  EXPECT_EQ(PeriodEnd(Period::week, At("2023-11-13")), At("2023-11-20"));
  EXPECT_EQ(PeriodEnd(Period::week, At("2023-11-19")), At("2023-11-20"));
  EXPECT_EQ(PeriodEnd(Period::month, At("2024-01-31")), At("2024-02-01"));
  EXPECT_EQ(PeriodEnd(Period::month, At("2023-12-01")), At("2024-01-01"));
}

TEST(TimeHelp, DatesAndStampsAreInverses) {
  App app;
  GetServerTime(1'700'000'000);
  EXPECT_EQ(Today(), 14);
  EXPECT_EQ(GetBeforeDawnTime(), At("2023-11-14"));
  EXPECT_EQ(GetAfterDawnTime(), At("2023-11-15"));
  // The epoch, the last second of 28 February 2000, an ordinary time and the second before the
  // epoch.
  for (int64_t stamp : {int64_t(0), int64_t(951'782'399), int64_t(1'700'000'000), int64_t(-1)})
    EXPECT_EQ(ConvertDateTimeInt(TimeStampToDateTime(stamp)), stamp);
  // Parts out of range carry over: month 14 of 2023 is February 2024, and its day 0 is the last
  // day of January.
  EXPECT_EQ(ConvertDateTimeInt({.Year = 2023, .Month = 14, .Day = 0}), At("2024-01-31"));
  TimeStampToDateTime(std::numeric_limits<int64_t>::max());
  for (auto* text : {"", "yesterday", "2023-11"}) EXPECT_EQ(GetServerInfoTimeStamp(text), 0) << text;

  // Stamp 0 gives 0 instead of the days since 1970. Otherwise dates are counted, not spans of 24
  // hours: one second before today's midnight is already 1.
  EXPECT_EQ(OffsetDay(0), 0);
  EXPECT_EQ(OffsetDay(At("2023-11-14")), 0);
  EXPECT_EQ(OffsetDay(At("2023-11-13T23:59:59")), 1);
  EXPECT_EQ(GetDayBetweenStamp(0, 2 * day - 1), 1);
  EXPECT_EQ(GetDayBetweenStamp(day, 0), 0);
}

TEST(TimeHelp, Texts) {
  App app;
  auto& texts = App::State<Localization>();
  for (auto [key, text] : {std::pair("Time_M_S", "{0}m {1}s"),
                           {"Time_H_M", "{0}h {1}m"},
                           {"Guild_Login01", "now"},
                           {"Guild_Login02", "{0} hours"},
                           {"Guild_Login03", "{0} days"},
                           {"Left", "Still {0}"}})
    texts.Add(key, text);
  GetServerTime(1'700'000'000);
  Label label;
  EXPECT_EQ(UpdateCountdown(CurTime() + 61, label, "Left"), 61);
  // Copied now, since the next countdown writes to the same label.
  const std::string with_key = label.text;
  EXPECT_EQ(UpdateCountdown(CurTime() - 5, label), 0);

  // Without the flag, up to 3600 seconds are written as minutes and seconds, and longer times as
  // hours and minutes, so 3601 becomes 01:00. Hours run on past a day, and negative times stop at
  // zero. TimeToUTCFullString takes 0 with the flag set as the present time.
  const std::pair<std::string, const char*> cases[] = {
      {CountDownTimeToString(59, false), "00:59"},
      {CountDownTimeToString(3600, false), "60:00"},
      {CountDownTimeToString(3601, false), "01:00"},
      {CountDownTimeToString(3661, true), "1h 1m"},
      {CountDownTimeToString(86399, false), "23:59"},
      {CountDownTimeToString(90'300, false), "25:05"},
      {CountDownTimeToString(-5, false), "00:00"},
      {CountDownFullTimeToString(370000), "102:46:40"},
      {TimeToMinuteSecondString(125, false), "02:05"},
      {TimeToMinuteSecondString(125, true), "2m 5s"},
      {TimeToUTCFullString(0, true), "2023-11-14 22:13:20"},
      {TimeToUTCFullString(86400, false), "1970-01-02"},
      {LastLoginTime(CurTime() - 3599), "now"},
      {LastLoginTime(CurTime() - 3600), "1 hours"},
      {LastLoginTime(CurTime() - 86400), "1 days"},
      {with_key, "Still 00:01:01"},
      {label.text, "00:00:00"},
  };
  for (auto& [got, wanted] : cases) EXPECT_EQ(got, wanted);
}
