// Month cards: buying one, its daily reward, and the privileges that other handlers ask for.
#include "data/offers/month_cards.h"

#include "activity.pb.h"
#include "data/offers/privileges.h"
#include "localserver/checks.h"
#include "localserver/limits.h"
#include "localserver/records.h"
#include "localserver/store.h"
#include "localserver/wallet.h"
#include "tables/gift_pack_tables.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using Cards = proto::user::MonthCards;
using proto::user::MonthCard;

// Keeps one entry per month card, with its start, its end and the last daily reward. SellMonthCard
// starts or prolongs a paid card through Extend, while a free card is started by claiming its
// daily reward. Whether a card runs is worked out from the entry whenever it is asked, so nothing
// has to be switched off when a card ends.
bool Runs(CallContext& call, int32_t id) { return RunningCard(call.player.Get<Cards>(), id, call.now); }

// The player's entry for a card; a new one when he never had it.
MonthCard& EntryOf(CallContext& call, int32_t id) {
  Cards& cards = call.player.Change<Cards>();
  for (MonthCard& card : *cards.mutable_month_card_list())
    if (card.card_id() == id) return card;
  MonthCard& card = *cards.add_month_card_list();
  card.set_card_id(id);
  return card;
}

// Starts the card, or adds its days to those that are left.
void Extend(CallContext& call, const DRMonth& row) {
  // Asked before the entry is changed, since a new end time would alter the answer. A card that
  // still runs keeps its buy time.
  const bool runs = Runs(call, row.Id);
  MonthCard& card = EntryOf(call, row.Id);
  if (!runs) card.set_buy_time(call.now);
  // With 10 days left and a Duration of 30, the card then runs for 40 days; one that has lapsed
  // gets 30 from now. A Duration of 0 leaves the end time untouched.
  if (row.Duration > 0)
    card.set_end_time(std::max(call.now, card.end_time()) + row.Duration * Utils::TimeHelp::day);
}

std::string ClaimDailyReward(CallContext& call) {
  const DRMonth& row = RowOf<DRMonth>(PayloadNumber(call));
  // Only a free card may start here; a paid one that does not run is refused by the next check.
  if (IsFreeCard(row) && !Runs(call, row.Id)) Extend(call, row);
  Require(Runs(call, row.Id), errors::Unpurchase);
  Require(!row.DailyReward.empty(), errors::NoRewardFind);
  MonthCard& card = EntryOf(call, row.Id);
  // Goes by the day period and not by 24 hours since the last claim. Days without a claim are not
  // made up for.
  Require(!InThisPeriod(call, Period::day, card.award_time()), errors::AlreadyRecieved);
  card.set_award_time(call.now);
  Grant(call, row.DailyReward, row.Id == 1 ? "MonthCard" : "SuperMonthCard");
  return Record<Cards>(call);
}

constexpr CallRow kCalls[] = {{"rpc_month_card_award", ClaimDailyReward}};
constexpr CallRow kAfterPurchase[] = {{"MonthCards", Record<Cards>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .after_purchase = kAfterPurchase);

void SellMonthCard(CallContext& call, const DRMonth& row) {
  Require(!IsFreeCard(row), errors::IllegalShop);
  const Cards& cards = call.player.Get<Cards>();
  // A card with a FrontID can be bought only while that other card runs, judged at OrderTime.
  Require(row.FrontID == 0 || RunningCard(cards, row.FrontID, OrderTime(call)), errors::PreNotFinish);
  // Both checks must precede Extend, because cards refers to the very record that Extend changes.
  Require(!GivesNothingNew(row, cards), errors::AlreadyBought);
  RefillEnergy(call);  // under the old cap
  Extend(call, row);
  GrantAward(call, row.PurchaseReward, "BuyMonthCard");
}

float Privilege(CallContext& call, Const::TableDefine::PrivilegeType type) {
  return TotalPrivilege(call.player.Get<Cards>(), call.player.Get<proto::activity::AdvertisementTotal>(),
                        type, call.now);
}

}  // namespace localserver
