#pragma once
// The game's clock and calendar. The clock follows the game server and runs on by itself between its answers;
// all dates are UTC, so a day begins at the same moment everywhere. A stamp is a time in seconds since 1970.
#include <string>

#include "engine/async/task.h"

namespace engine {
class Label;
}

namespace Const::TableDefine {

// Refresh periods.
enum class RefreshType { day = 1, week = 2, month = 3, None = 4 };

}  // namespace Const::TableDefine

namespace Utils::TimeHelp {

inline constexpr int64_t minute = 60, hour = 3600, day = 86400;

int64_t CurTime();                 // now; 0 until the clock has been set
void GetServerTime(int64_t time);  // sets it to the server's answer
void GetLocalTime();               // sets it to the device's local time
// Before the server answers: sets it from the date of the web page BuildSettings::TimeUrl. False: no page
// told the date, and a clock that did not run yet was set by GetLocalTime.
engine::Task<bool> GetWebTime(engine::Owner owner);

struct DateTime {
  int32_t Year = 1970, Month = 1, Day = 1, Hour = 0, Minute = 0, Second = 0;
  bool operator==(const DateTime&) const = default;
};
DateTime TimeStampToDateTime(int64_t stamp);
int64_t ConvertDateTimeInt(const DateTime& date);         // month 13 is the next January, and so on
int64_t GetServerInfoTimeStamp(const std::string& text);  // parses "2026-01-31T08:00:00Z"; 0 if malformed
inline int32_t Today() { return TimeStampToDateTime(CurTime()).Day; }  // 1 to 31

// Days, weeks (from Monday) and months.
using Period = Const::TableDefine::RefreshType;
int64_t PeriodStart(Period period, int64_t stamp);  // first second of the period that contains the stamp
int64_t PeriodEnd(Period period, int64_t stamp);    // the first second of the next
// What was done tomorrow, before the clock was set back, counts as done now: what can be had once a day does
// not come back. Times further ahead were written under a wrong date.
constexpr int64_t kDaysAhead = 1;
bool AnotherPeriod(Period period, int64_t stamp);  // than the current one; None never ends
inline bool AnotherDay(int64_t stamp) { return AnotherPeriod(Period::day, stamp); }
inline bool AnotherMonth(int64_t stamp) { return AnotherPeriod(Period::month, stamp); }
inline int64_t GetBeforeDawnTime() { return PeriodStart(Period::day, CurTime()); }
inline int64_t GetAfterDawnTime() { return PeriodEnd(Period::day, CurTime()); }

int64_t GetDayBetweenStamp(int64_t start, int64_t end);  // whole spans of 24 hours

// Texts. With `lang` in words, else "07:30".
std::string TimeToUTCFullString(int64_t stamp, bool IsShowAll);    // "2026-01-31 08:00:00"; stamp 0 is now
std::string TimeToMinuteSecondString(int64_t seconds, bool lang);  // of the hour
std::string CountDownTimeToString(int64_t seconds, bool lang);     // m:s up to an hour, then h:m
std::string CountDownFullTimeToString(int64_t seconds);            // h:m:s
// Shows the remaining time, alone or inside the text of a key. Returns the seconds.
int64_t UpdateCountdown(int64_t endTime, engine::Label& text, const std::string& languagekey = "");
std::string LastLoginTime(int64_t lastTime);  // "Online 3 hours ago"

// ---- Unused: nothing in the game calls these
inline bool AnotherWeek(int64_t stamp) { return AnotherPeriod(Period::week, stamp); }
int64_t OffsetDay(int64_t stamp);     // midnights since then; 0 for stamp 0. Events count by DayNumber.
int64_t RemainderDay(int64_t stamp);  // days until then, rounded up; 0 for the past
int64_t TimeBetweenTwoTimeTwo(const DateTime& a, const DateTime& b);  // seconds, never negative
int64_t TimeBetweenTwoTime(const DateTime& a, const DateTime& b);     // the same without its whole days
std::string TimeToString(int64_t stamp);                              // "2026/01-31 08:00"; stamp 0 is now
std::string TimeToElectronicString(int64_t stamp, bool lang);         // its hour and minute

}  // namespace Utils::TimeHelp
