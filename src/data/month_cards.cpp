/*
 * Opens the month card tips with the caller's callback, then saves the current time, not a flag,
 * in isFirstWatchAds.
 */
#include "data/month_cards.h"

#include "data/local_save.h"
#include "ui/framework/open_ui.h"
#include "util/time_help.h"

void MonthCards::OpenMonthCardsTips(std::function<void()> watch) {
  Utils::UI::OpenUI("UIMonthCardTips", Utils::UIParameter::UIMonthCardTips{false, std::move(watch)});
  Global<LocalSave>().Set(&SaveData::isFirstWatchAds, Utils::TimeHelp::CurTime());
}
