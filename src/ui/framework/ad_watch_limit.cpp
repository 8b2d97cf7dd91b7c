/*
 * Redraws the button, the remaining count and the countdown from the current AdChances state. The
 * same InitInfo runs on enable, on either subscribed event and when a wait ends, so it must stay
 * safe to repeat.
 */
#include "ui/framework/ad_watch_limit.h"

#include "data/core/server_connection.h"
#include "data/offers/month_cards.h"
#include "data/player/ad_chances.h"
#include "ui/framework/text_extend.h"
#include "util/scene_objects.h"

REGISTER(AdWatchLimit);

void AdWatchLimit::CpnAwake() {
  Global<ServerConnection>().Renewed.Add(this, &AdWatchLimit::InitInfo);
  Global<MonthCards>().MonthCardsInfo.Changed.Add(this, &AdWatchLimit::InitInfo);  // one ends the waits
}

void AdWatchLimit::InitInfo() {
  const auto chance = Global<AdChances>().Of(curtype);
  // Closed without an end time means used up; closed with one is only a cooldown, which keeps the
  // button visible.
  const bool used_up = !chance.open && chance.waitUntil == 0;
  if (btn) btn->grey = !chance.open || !earned;
  if (!isShow) Utils::SetObjActive(btn, !used_up);
  if (used_up)
    TextExtend::SetTextEx(remainTimes, "");
  else
    TextExtend::SetText(remainTimes, "PowerBuyRestDiamondTime", chance.left);
  if (countdown) {
    countdown->Stop();
    // The break is announced only if it would interrupt the remaining videos: 2 in a row of 5
    // left, but not 2 of 2.
    const bool break_comes =
        chance.leftInRow < chance.left && !Global<MonthCards>().HasPurchaseHighMonthCard();
    if (chance.leftInRow > 0 && break_comes)
      TextExtend::SetText(Ref(countdown->Text()), "Common_VideosBeforeBreak", chance.leftInRow);
    else
      TextExtend::SetTextEx(Ref(countdown->Text()), "");
    if (chance.waitUntil) countdown->SetCountDown(chance.waitUntil, {*this, [this] { InitInfo(); }});
  }
  if (!isShow && CallBackEvent) CallBackEvent(used_up);
}
