/*
 * Rewrites a label once a second from the mode and the current time. SetCountDown starts a
 * countdown to a moment and draws it at once; OnUpdate1S redraws, then stops and calls back when
 * the moment has come. Day, week and month modes simply roll over to the next period.
 */
#include "ui/framework/countdown_common.h"

#include <algorithm>

#include "ui/framework/text_extend.h"
#include "util/text.h"

REGISTER(CountdownCommon);

using namespace Utils::TimeHelp;
using Utils::Text::GetLanguageText;

std::string DurationText(int64_t seconds) {
  const int64_t t = std::max<int64_t>(seconds, 0);
  // Two units are shown, the rest is cut off: 187,200 seconds give 2 days and 4 hours.
  if (t >= day) return GetLanguageText("Time_D_H", t / day, t % day / hour);
  if (t >= hour) return GetLanguageText("Time_H_M", t / hour, t % hour / minute);
  return GetLanguageText("Time_M_S", t / minute, t % minute);
}

void CountdownCommon::SetCountDown(int64_t end, Action<> callBack) {
  mode = Mode::Moment;
  endTime = end;
  callBack_ = std::move(callBack);
  Write();
}

void CountdownCommon::OnUpdate1S(float) {
  Write();
  // As long as nobody has set the game's clock, nothing ends.
  if (mode != Mode::Moment || CurTime() == 0 || CurTime() < endTime) return;
  Stop();
  // Stopped and emptied before the call, so the callback runs once and may itself start a new
  // countdown without it being wiped afterwards.
  std::exchange(callBack_, {})();
}

engine::Label* CountdownCommon::Text() {
  return countdown ? countdown.Get() : object().Find<engine::Label>();
}
void CountdownCommon::Write() {
  if (mode == Mode::Off) return;
  // Until the game's clock is set, the text runs on the local one.
  const int64_t now = CurTime() ? CurTime() : Now().unix_ms / 1000;
  if (mode == Mode::Moment && !over.empty() && now >= endTime) return TextExtend::SetText(Text(), over);
  std::string left;
  if (mode == Mode::Moment) left = DurationText(endTime - now);
  if (mode == Mode::Week) left = DurationText(PeriodEnd(Period::week, now) - now);
  if (mode == Mode::Month) left = DurationText(PeriodEnd(Period::month, now) - now);
  if (mode == Mode::Day) {  // always hours and minutes, and nothing is left in its first second
    // At the start of a day 86,400 seconds remain, which the remainder turns into 0.
    const int64_t s = (PeriodEnd(Period::day, now) - now) % day;
    left = GetLanguageText("Time_H_M", s / hour, s % hour / minute);
  }
  TextExtend::SetTextEx(Text(), title.empty() ? left : GetLanguageText(title, left));
}
