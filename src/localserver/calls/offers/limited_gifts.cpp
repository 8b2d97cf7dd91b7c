// Limited gifts. A gift is offered once the player has passed its UnlockLevel, can see it and use its goods,
// owns what its TriggerID names and, if it is another's AfterGift, has bought that one; a gift of the kind
// Fail also waits for a lost main level. One that presents a hero (ShowSkill) is not for those who have him.
// It lasts LastTime seconds (0: until bought out) and may return CD seconds after its end (0: never). The
// free daily gift returns each day. The record keeps past offers; clients get the current ones.
#include "localserver/limited_gifts.h"

#include "consts.pb.h"
#include "data/offers/limited_gifts.h"
#include "localserver/checks.h"
#include "localserver/functions.h"
#include "localserver/heroes.h"
#include "localserver/store.h"
#include "localserver/wallet.h"
#include "tables/gift_pack_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using proto::user::LimitGift;
using proto::user::LimitGifts;

const LimitGift* EntryOf(CallContext& call, int32_t id) {
  return Find(call.player.Get<LimitGifts>().limit_gifts(), id);
}

bool PresentsOwnedHero(CallContext& call, const DRLimitGift& row) {
  return row.ShowSkill > 0 && FindHero(call, row.ShowSkill);
}

bool CanBuy(CallContext& call, const LimitGift& gift) {
  return IsOnOffer(gift, call.now) && !PresentsOwnedHero(call, RowOf<DRLimitGift>(gift.gift_id()));
}

LimitGifts Offered(CallContext& call) {
  LimitGifts offered;
  for (const auto& [id, gift] : call.player.Get<LimitGifts>().limit_gifts())
    if (CanBuy(call, gift)) (*offered.mutable_limit_gifts())[id] = gift;
  return offered;
}

void PushOffered(CallContext& call) { PushRecord(call, proto::consts::LimitGiftUpdate, Offered(call)); }

void PutOnOffer(CallContext& call, const DRLimitGift& row) {
  LimitGift gift;
  gift.set_gift_id(row.Id);
  gift.set_group_id(row.Group);
  if (IsFreeDailyGift(row)) {
    gift.set_end_time(Utils::TimeHelp::PeriodEnd(Utils::TimeHelp::Period::day, call.now));
    gift.set_cool_down(gift.end_time());
  } else if (row.LastTime > 0) {
    gift.set_end_time(call.now + row.LastTime);
    if (row.CD > 0) gift.set_cool_down(gift.end_time() + row.CD);
  }
  (*call.player.Change<LimitGifts>().mutable_limit_gifts())[row.Id] = gift;
}

bool CanUse(CallContext& call, const DRLimitGift& row) {
  using Const::TableDefine::Function;
  return HasOpened(call, GateOf(row)) && (row.Function == 0 || TakesMaterials(call, Function(row.Function)));
}

bool IsTriggered(CallContext& call, const DRLimitGift& row, bool defeated) {
  if (LimitedGifts::Type(row.Type) == LimitedGifts::Type::Fail && !defeated) return false;
  return std::ranges::all_of(row.TriggerID,
                             [&](auto& goods) { return Owned(call, goods.first) >= goods.second; });
}

bool IsDue(CallContext& call, const DRLimitGift& row) {
  if (call.player.Get<proto::user::LevelInfo>().level_now() <= row.UnlockLevel) return false;
  if (!CanUse(call, row) || PresentsOwnedHero(call, row)) return false;
  if (const LimitGift* past = EntryOf(call, row.Id))
    return past->cool_down() > 0 && call.now >= past->cool_down();
  return std::ranges::all_of(Utils::Table::Group(&DRLimitGift::AfterGift, row.Id), [&](auto* before) {
    const LimitGift* gift = EntryOf(call, before->Id);
    return gift && gift->buy_times() > 0;
  });
}

// Returns whether there were any.
bool AddDueGifts(CallContext& call, bool defeated = false) {
  bool added = false;
  for (const DRLimitGift& row : Utils::Table::LoadAll<DRLimitGift>()) {
    if (!IsDue(call, row) || !IsTriggered(call, row, defeated)) continue;
    PutOnOffer(call, row);
    added = true;
  }
  return added;
}

void AnnounceDueGifts(CallContext& call) {
  if (AddDueGifts(call)) PushOffered(call);
}

std::string ShowGifts(CallContext& call) {
  AddDueGifts(call);
  return ToJson(Offered(call));
}

void HandOver(CallContext& call, const DRLimitGift& row) {
  const LimitGift* offer = EntryOf(call, row.Id);
  Require(offer && IsOnOffer(*offer, OrderTime(call)) && !PresentsOwnedHero(call, row), errors::OutDate);
  LimitGift& gift = call.player.Change<LimitGifts>().mutable_limit_gifts()->at(row.Id);
  gift.set_buy_times(gift.buy_times() + 1);
  gift.set_buy_time(call.now);
  GrantAward(call, ContentOf(row), "LimitGifts");
}

std::string ClaimFreeGift(CallContext& call) {
  const auto& row = RowOf<DRLimitGift>(PayloadNumber(call));
  Require(IsFreeDailyGift(row));
  HandOver(call, row);
  PushOffered(call);
  return "{}";
}

bool Sell(CallContext& call, const DRShop& row) {
  const auto gift = Utils::Table::First(&DRLimitGift::ShopID, row.Id);
  if (!gift) return false;
  HandOver(call, *gift);
  return true;
}

std::string ForceGift(CallContext& call) {
  RequireDeveloper();
  PutOnOffer(call, RowOf<DRLimitGift>(PayloadNumber(call)));
  return "{}";
}

constexpr CallRow kCalls[] = {
    {"rpc_limit_gift", ShowGifts},
    {"rpc_limit_daily_free_gift", ClaimFreeGift},
    {"rpc_gift_show", ForceGift},
};
constexpr CallRow kAfterPurchase[] = {{"LimitGifts", ShowGifts}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .new_day = AnnounceDueGifts, .sell = Sell, .after_purchase = kAfterPurchase);

void OfferGiftsAfterLevel(CallContext& call, bool victory) {
  if (AddDueGifts(call, !victory)) PushOffered(call);
}

void WithdrawGiftsOfOwnedHeroes(CallContext& call) {
  const auto& gifts = call.player.Get<LimitGifts>().limit_gifts();
  if (std::ranges::any_of(gifts, [&](const auto& entry) {
        return IsOnOffer(entry.second, call.now) && !CanBuy(call, entry.second);
      }))
    PushOffered(call);
}

}  // namespace localserver
