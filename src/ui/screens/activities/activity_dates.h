#pragma once
// The days on which something runs, as the activity pages write them.
#include <string>

#include "util/text.h"
#include "util/time_help.h"

// "Jan 19-Jan 21", in UTC.
inline std::string DateRangeText(int64_t begin, int64_t end) {
  const auto dayOf = [](int64_t stamp) {
    using Utils::Text::GetLanguageText;
    const auto date = Utils::TimeHelp::TimeStampToDateTime(stamp);
    return GetLanguageText("Common_MonthDay", Utils::GetMonth(date.Month), GetLanguageText("Common_Day", date.Day));
  };
  return dayOf(begin) + "-" + dayOf(end);
}
