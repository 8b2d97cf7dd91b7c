#pragma once
// What the vote and welfare pages of the festival share.
#include <string>

#include "framework/open_ui.h"
#include "ui/framework/logic_ui_base.h"
#include "util/text.h"
#include "util/time_help.h"

// "January 19-January 21", in UTC.
inline std::string DateRangeText(int64_t begin, int64_t end) {
  const auto dayOf = [](int64_t stamp) {
    using Utils::Text::GetLanguageText;
    const auto date = Utils::TimeHelp::TimeStampToDateTime(stamp);
    return GetLanguageText("Common_MonthDay", Utils::GetMonth(date.Month),
                           GetLanguageText("Common_Day", date.Day));
  };
  return dayOf(begin) + "-" + dayOf(end);
}

inline void CloseFestival() {
  if (auto* host = Utils::UI::FindUI("UIFestivalActivity")) host->CloseSelf();
}
