/*
 * Keeps the game clock and does the calendar arithmetic on stamps. The server, a web page or the
 * device sets the clock through Set, and CurTime adds the device time that has passed since; until
 * then it returns 0. Calendar functions go from a stamp to a date with DayOf and back with
 * StampOf, and the period checks build on PeriodStart. The text functions split stamps or plain
 * seconds into parts, then pad them or pass them to the localization.
 */
#include "util/time_help.h"

#include <algorithm>
#include <chrono>
#include <cstdio>

#include "engine/core/text.h"
#include "engine/net/http.h"
#include "engine/ui/graphic.h"
#include "framework/build_settings.h"
#include "util/text.h"

using engine::App;
using engine::Format;
using engine::Now;

namespace Utils::TimeHelp {
namespace {

using std::chrono::days;
using std::chrono::months;
using std::chrono::sys_days;
using std::chrono::year_month_day;

// The device's clock only measures what has passed since the last setting: nobody gains a day by turning it.
struct GameClock {
  // The stamp that was set, in seconds, and the device's time at that moment, in milliseconds.
  // They belong together, so Set replaces both at once. A time of 0 means not set.
  int64_t time = 0, set_at_ms = 0;
};
void Set(int64_t time) { App::State<GameClock>() = {time, Now().unix_ms}; }

sys_days DayOf(int64_t stamp) {
  constexpr int64_t kYear0 = -62'167'219'200, kYear9999 = 253'402'300'799;
  // Stamps outside the years 0 to 9999 move to the nearest end. floor rounds down below zero too,
  // so stamp -1 falls on 1969-12-31 and not on 1970-01-01.
  return std::chrono::floor<days>(
      std::chrono::sys_seconds(std::chrono::seconds(std::clamp(stamp, kYear0, kYear9999))));
}
int64_t StampOf(sys_days date) { return int64_t(date.time_since_epoch().count()) * day; }

std::string Clock(int64_t first, int64_t second, const char* in_words, bool lang) {
  return lang ? Text::GetLanguageText(in_words, first, second)
              : Format("{0:D2}:{1:D2}", {std::to_string(first), std::to_string(second)});
}

}  // namespace

int64_t CurTime() {
  auto& clock = App::State<GameClock>();
  // Set to 1000 when the device showed 5000 ms, the clock reads 1002 at 7999 ms.
  return clock.time ? clock.time + (Now().unix_ms - clock.set_at_ms) / 1000 : 0;
}
void GetServerTime(int64_t time) { Set(time); }
// The offset is added because the calendar functions here know no time zones: they then show the
// device's wall time.
void GetLocalTime() { Set(Now().unix_ms / 1000 + Now().utc_offset); }

engine::Task<bool> GetWebTime(engine::Owner owner) {
  const std::string page = App::State<BuildSettings>().TimeUrl;
  if (!page.empty()) {
    const engine::HttpAnswer answer = co_await App::State<engine::Http>().Get(owner, page);
    // A date of 0 counts as no answer. Any other date sets the clock, even one that already runs.
    if (const int64_t date = answer.Date()) {
      Set(date);
      co_return true;
    }
    engine::LogWarning("网络获取失败，使用本地时间");
  }
  // Checked after the wait, so a time that was set in the meantime is kept.
  if (!CurTime()) GetLocalTime();  // a clock that runs is the better one
  co_return false;
}

DateTime TimeStampToDateTime(int64_t stamp) {
  const sys_days date = DayOf(stamp);
  const year_month_day ymd = date;
  // Stamp 90061 is second 3661 of 1970-01-02, thus 01:01:01. The clamp matters for stamps that
  // DayOf moved: past the year 9999 the result is the last second of its last day, before the year
  // 0 the first second of its first.
  const auto second = int32_t(std::clamp<int64_t>(stamp - StampOf(date), 0, day - 1));
  return {int32_t(ymd.year()),
          int32_t(unsigned(ymd.month())),
          int32_t(unsigned(ymd.day())),
          second / 3600,
          second / 60 % 60,
          second % 60};
}
int64_t ConvertDateTimeInt(const DateTime& date) {
  // Months are added to January and days to the first of the month, so both may overflow: month 13
  // of 2026 is January 2027, and January 32 is February 1.
  const auto month = std::chrono::year(date.Year) / std::chrono::January + months(date.Month - 1);
  return StampOf(sys_days(month / 1) + days(date.Day - 1)) + date.Hour * hour + date.Minute * minute +
         date.Second;
}
int64_t GetServerInfoTimeStamp(const std::string& text) {
  DateTime d;
  // All six numbers must be read; what follows them, such as the Z, is ignored. Ranges are not
  // checked, so month 13 rolls over in ConvertDateTimeInt.
  return std::sscanf(text.c_str(), "%4d-%2d-%2dT%2d:%2d:%2d", &d.Year, &d.Month, &d.Day, &d.Hour, &d.Minute,
                     &d.Second) == 6
             ? ConvertDateTimeInt(d)
             : 0;
}

int64_t PeriodStart(Period period, int64_t stamp) {
  const sys_days date = DayOf(stamp);
  switch (period) {
    case Period::day:
      return StampOf(date);
    case Period::week:
      // The difference of two weekdays is always 0 to 6 days, so a Sunday goes back six:
      // 2026-02-01 belongs to the week of 2026-01-26.
      return StampOf(date - (std::chrono::weekday(date) - std::chrono::Monday));
    case Period::month: {
      const year_month_day ymd = date;
      return StampOf(ymd.year() / ymd.month() / 1);
    }
    default:
      return 0;
  }
}
int64_t PeriodEnd(Period period, int64_t stamp) {
  const int64_t start = PeriodStart(period, stamp);
  switch (period) {
    case Period::day:
      return start + day;
    case Period::week:
      return start + 7 * day;
    case Period::month:
      // 31 days after the first of a month is always in the next month, never beyond it: February
      // 1 leads to early March, and PeriodStart goes back to March 1.
      return PeriodStart(period, start + 31 * day);
    default:
      return std::numeric_limits<int64_t>::max();
  }
}
bool AnotherPeriod(Period period, int64_t stamp) {
  // The end of tomorrow. On the 10th, a daily stamp from the 11th still counts as current and one
  // from the 12th does not. For weeks and months it matters on the last day, when tomorrow is
  // already in the next period.
  const int64_t now = CurTime(), tomorrow_ends = PeriodEnd(Period::day, now) + kDaysAhead * day;
  return stamp < PeriodStart(period, now) || stamp >= std::max(PeriodEnd(period, now), tomorrow_ends);
}

// Counts from the midnight before the stamp: from 23:59 to 00:01 the next day is 1 here, but 0 in
// GetDayBetweenStamp.
int64_t OffsetDay(int64_t stamp) { return stamp ? (CurTime() - PeriodStart(Period::day, stamp)) / day : 0; }
int64_t GetDayBetweenStamp(int64_t start, int64_t end) { return end > start ? (end - start) / day : 0; }

std::string TimeToUTCFullString(int64_t stamp, bool IsShowAll) {
  if (!stamp) stamp = CurTime();
  // The game clock may not be set yet; then the device's time is shown.
  if (!stamp) stamp = Now().unix_ms / 1000;
  const DateTime d = TimeStampToDateTime(stamp);
  std::vector<std::string> parts;
  for (int32_t part : {d.Year, d.Month, d.Day, d.Hour, d.Minute, d.Second})
    parts.push_back(std::to_string(part));
  return Format(IsShowAll ? "{0:D4}-{1:D2}-{2:D2} {3:D2}:{4:D2}:{5:D2}" : "{0:D4}-{1:D2}-{2:D2}", parts);
}
std::string TimeToMinuteSecondString(int64_t seconds, bool lang) {
  // Reads the seconds as a stamp, so whole hours drop out: 3725 gives 02:05.
  const DateTime d = TimeStampToDateTime(seconds);
  return Clock(d.Minute, d.Second, "Time_M_S", lang);
}
std::string CountDownTimeToString(int64_t seconds, bool lang) {
  seconds = std::max<int64_t>(seconds, 0);
  // Exactly one hour still shows as 60:00; 3601 seconds show as 01:00, now hours and minutes.
  if (seconds <= hour) return Clock(seconds / 60, seconds % 60, "Time_M_S", lang);
  return Clock(seconds / hour, seconds / 60 % 60, "Time_H_M", lang);
}
std::string CountDownFullTimeToString(int64_t seconds) {
  seconds = std::max<int64_t>(seconds, 0);
  // Hours do not wrap at a day: 90000 seconds give 25:00:00.
  return Format("{0:D2}:{1:D2}:{2:D2}", {std::to_string(seconds / hour), std::to_string(seconds / 60 % 60),
                                         std::to_string(seconds % 60)});
}
int64_t UpdateCountdown(int64_t endTime, engine::Label& text, const std::string& languagekey) {
  // Stays at 0 once the end has passed, so the label stops at 00:00:00.
  const int64_t left = std::max<int64_t>(endTime - CurTime(), 0);
  text.text = CountDownFullTimeToString(left);
  if (!languagekey.empty()) text.text = App::State<engine::Localization>().Get(languagekey, text.text);
  return left;
}
std::string LastLoginTime(int64_t lastTime) {
  const int64_t passed = CurTime() - lastTime;
  // A time ahead of the clock gives a negative span and also lands here.
  if (passed < hour) return Text::GetLanguageText("Guild_Login01");
  if (passed < day) return Text::GetLanguageText("Guild_Login02", passed / hour);
  return Text::GetLanguageText("Guild_Login03", passed / day);
}

// Adding a day less one second rounds up: 1 second left is 1 day, 86400 is still 1, 86401 is 2.
int64_t RemainderDay(int64_t stamp) { return std::max<int64_t>(0, (stamp - CurTime() + day - 1) / day); }

int64_t TimeBetweenTwoTimeTwo(const DateTime& a, const DateTime& b) {
  return std::abs(ConvertDateTimeInt(a) - ConvertDateTimeInt(b));
}
int64_t TimeBetweenTwoTime(const DateTime& a, const DateTime& b) { return TimeBetweenTwoTimeTwo(a, b) % day; }

std::string TimeToString(int64_t stamp) {
  std::string text = TimeToUTCFullString(stamp, true);
  text[text.find('-')] = '/';
  // Cuts at the last colon, which drops the seconds.
  return text.substr(0, text.rfind(':'));
}

std::string TimeToElectronicString(int64_t stamp, bool lang) {
  const DateTime time = TimeStampToDateTime(stamp);
  if (lang) return Text::GetLanguageText("Time_H_M", time.Hour, time.Minute);
  return engine::Format("{0:D2}:{1:D2}", {std::to_string(time.Hour), std::to_string(time.Minute)});
}

}  // namespace Utils::TimeHelp
