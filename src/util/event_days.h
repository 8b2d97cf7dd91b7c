#pragma once
// The days of something that lasts several, such as a sign-in week or a pass. They turn at midnight (UTC),
// whatever the hour at which it began. Screens, red dots and the embedded server all count them here.
#include "util/time_help.h"

namespace Utils::TimeHelp {

// 1 on the day of `begin`, and while it has not begun (`begin` 0).
inline int32_t DayNumber(int64_t begin, int64_t now = CurTime()) {
  return begin == 0 ? 1 : int32_t((now - PeriodStart(Period::day, begin)) / day) + 1;
}

// The end of the day with this number.
inline int64_t EndOfDayNumber(int64_t begin, int32_t number) {
  return PeriodStart(Period::day, begin + number * day);
}

}  // namespace Utils::TimeHelp
