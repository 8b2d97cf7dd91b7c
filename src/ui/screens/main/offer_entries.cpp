/*
 * Brings the offers' entries up to date at the start, once a second and whenever the limited gifts
 * change. A refresh lets the CheckFuncOpen gates below the object decide first, then sets the
 * first-charge button and hands both countdowns their end times. The helpers that find these times
 * return 0 when nothing runs, and CountDownTo then hides the countdown.
 */
#include "ui/screens/main/offer_entries.h"

#include "activity.pb.h"
#include "data/offers/award_offers.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/functions.h"
#include "tables/activity_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/pass_tables.h"
#include "tables/patterns.h"
#include "ui/framework/check_func_open.h"
#include "user.pb.h"
#include "util/scene_objects.h"

REGISTER(OfferEntries);

namespace {

using Const::TableDefine::Function;
using Const::TableDefine::LimitGiftsType;
using Utils::TimeHelp::CurTime;

constexpr int32_t kCoiledGroups = 3;

bool HasFirstCharge() {
  return Global<Functions>().FuncUnLock(Functions::Function::RechargeAward) &&
         Utils::Game::FirstUnfinishedAward();
}

// Of the gifts behind the entry; 0 when none of them has an end.
int64_t FirstGiftEnd() {
  // An end of 0 means no end and is passed over: ends of 0, 500 and 300 give 300.
  const auto& gifts = Global<LimitedGifts>();
  int64_t first = 0;
  for (const int32_t id : gifts.ListOf(LimitGiftsType::Normal))
    if (const int64_t end = gifts.OnOffer(id)->end_time(); end > 0 && (first == 0 || end < first))
      first = end;
  return first;
}

// 0 when none runs.
int64_t CoiledRechargeEnd() {
  const auto data = Global<RechargeRewards>().CoiledRechargeData.Get();
  // Groups are tried in the order of their sort, so if two events run at once, the lower sort
  // wins.
  for (int32_t sort = 1; sort <= kCoiledGroups; ++sort) {
    const auto* group = Find(data->list(), sort);
    if (!group) continue;
    for (auto& [id, unit] : InOrder(group->coiled())) {
      const auto row = Utils::Table::Load<DRCoiledRecharge>(id);
      // A unit runs from its start up to, but not including, its end.
      if (row && row->GroupSort == sort && unit.start_time() <= CurTime() && CurTime() < unit.end_time())
        return unit.end_time();
    }
  }
  return 0;
}

// Refreshes come every second, so the countdown is set only when the end differs from the one it
// has.
void CountDownTo(CountdownCommon& countdown, int64_t end) {
  countdown.object().SetActive(end > 0);
  if (end > 0 && end != countdown.endTime) countdown.SetCountDown(end);
}

}  // namespace

void OfferEntries::CpnStart() {
  Global<LimitedGifts>().LimitGiftInfo.Changed.Add(Owner(*this), [this](auto&) { Refresh(); });
  Refresh();
}

void OfferEntries::Refresh() {
  // The first-charge button is left out because HasFirstCharge decides it, and that also asks for
  // an unfinished award.
  for (auto* gate : object().AllBelow<CheckFuncOpen>())
    if (&gate->object() != firstChargeBtn.Get()) gate->FuncUpdate();
  Utils::SetObjActive(firstChargeBtn, HasFirstCharge());
  CountDownTo(*giftTime, FirstGiftEnd());
  CountDownTo(*giftTime2, CoiledRechargeEnd());
}
