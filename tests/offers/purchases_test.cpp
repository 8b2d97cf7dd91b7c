// Buying with real money, and what month cards do.
#include "data/offers/purchases.h"

#include "../ui/player_screens.h"
#include "app/days_run.h"
#include "data/offers/month_cards.h"
#include "data/offers/privileges.h"
#include "data/player/energy.h"
#include "data/player/local_save.h"
#include "data/player/wallet.h"
#include "data/settings/account_operations.h"
#include "engine/host/device.h"
#include "engine/services/events.h"
#include "framework/constants.h"
#include "localserver/store.h"
#include "tables/gift_pack_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace {

using engine::Finish;
using Utils::Table::Load;
// Tests buying with real money, from the store's answer to the goods, and what a month card then
// does. A purchase is a task that stays open until the store answers, either by a button of the
// test store or by a message from a phone's store. Paid orders are kept in the local save until
// they are delivered, which is what the tests with lost answers, silent stores and restarts rely
// on. Balances are checked exactly, so a second delivery would show.
constexpr int32_t kEnergyCard = 1;

struct Buying : PlayerScreens {
  // Starts the purchase and returns it unfinished. The second of play lets the store's window
  // open, so that Answer finds its button.
  Task<bool> Begin() {
    Task<bool> buying = Global<Purchases>().Buy(*Load<DRMonth>(kEnergyCard));
    run.Play(1);
    return buying;
  }
  // The button decides the outcome: the test purchase pays, CloseSelf cancels. Returns whether the
  // goods were delivered.
  bool Answer(Task<bool> buying, const char* button = "OnClickTestBuy") {
    engine::Press(button);
    return Finish(buying, 0.1);
  }
  int64_t Diamonds() { return Global<Wallet>()->gem; }
};

TEST_F(Buying, ACardRaisesTheEnergyCapUntilItEnds) {
  const int32_t cap = Global<Energy>().EnergeMax();
  EXPECT_FALSE(Finish(Global<MonthCards>().RpcReceiveMonthAward(kEnergyCard))) << "not bought";
  // Lets the refill clock get under way first, so that a purchase which restarted it would change
  // last_time.
  run.Play(60, 1);
  const int64_t counted_from = Global<Energy>().EnergeInfo->last_time();
  ASSERT_TRUE(Answer(Begin()));
  run.Play(1, 1);
  EXPECT_EQ(Global<Energy>().EnergeInfo->last_time(), counted_from) << "the server counts on, too";
  EXPECT_EQ(Diamonds(), 300);
  EXPECT_EQ(Global<Energy>().EnergeMax(), cap + 10);
  run.Play(2 * Utils::TimeHelp::hour, 5);
  EXPECT_EQ(Global<Wallet>()->energe, cap + 10) << "the server refills up to the new cap";

  EXPECT_TRUE(Finish(Global<MonthCards>().RpcReceiveMonthAward(kEnergyCard)));
  EXPECT_FALSE(Global<MonthCards>().CanClaimToday(kEnergyCard));
  EXPECT_FALSE(Finish(Global<MonthCards>().RpcReceiveMonthAward(kEnergyCard))) << "once a day";
  // 300 came with the purchase and 60 with the day's claim; the refused second claim added
  // nothing.
  EXPECT_EQ(Diamonds(), 360);

  const int64_t now = Utils::TimeHelp::CurTime();
  const auto& cards = *Global<MonthCards>().MonthCardsInfo;
  // Only the end of a card matters, so a clock that runs a day behind still sees its 10 points.
  // Two hours were played since the purchase, so 30 days from now lie beyond the end and give 0.
  EXPECT_EQ(CardPrivilege(cards, Privileges::Type::PhysicalLimit, now - Utils::TimeHelp::day), 10)
      << "a slow clock";
  EXPECT_EQ(CardPrivilege(cards, Privileges::Type::PhysicalLimit, now + 30 * Utils::TimeHelp::day), 0);
}

TEST_F(Buying, CancellingChangesNothingAndAllowsAnotherTry) {
  EXPECT_FALSE(Answer(Begin(), "CloseSelf"));
  EXPECT_EQ(Diamonds(), 0);
  EXPECT_FALSE(Global<MonthCards>().Running(kEnergyCard));
  EXPECT_TRUE(Answer(Begin()));
}

TEST_F(Buying, WhatCannotBeDeliveredIsRefusedBeforeThePlayerPays) {
  constexpr int32_t kGoldForDiamonds = 401;
  // No button of the store is pressed here. The task has to end by itself, which shows that the
  // refusal comes before any payment.
  EXPECT_FALSE(Finish(Global<Purchases>().Buy(*Load<DRShop>(kGoldForDiamonds))));
}

TEST_F(Buying, ALostAnswerIsGrantedExactlyOnce) {
  Task<bool> buying = Begin();
  // Requests still arrive, but their answers do not. The server may have granted the order
  // already, so the client can only keep it among the paid ones and ask again.
  run.link->lose_answers = INT32_MAX;
  EXPECT_FALSE(Answer(buying));
  EXPECT_EQ(Global<LocalSave>()->paidOrders.size(), 1u);

  run.link->lose_answers = 0;
  // Long enough for the client to ask again by itself. 300 diamonds, not 600, show that the server
  // knew the order from the first time.
  run.Play(35);
  EXPECT_TRUE(Global<MonthCards>().Running(kEnergyCard));
  EXPECT_EQ(Diamonds(), 300);
  EXPECT_TRUE(Global<LocalSave>()->paidOrders.empty());
}

// Opens a phone's store. Returns the task and the number of the order.
std::pair<Task<bool>, std::string> AskStoreFor(PlayerRun& run, int32_t card) {
  App::State<BuildSettings>().platfrom = PlatformType::Google;
  Task<bool> buying = Global<Purchases>().Buy(*Load<DRMonth>(card));
  run.Play(1);
  // The order's number is the second argument of the latest call to the device, so this has to be
  // read before anything else calls it.
  return {buying, App::State<engine::Device>().calls.back().arguments.at(1)};
}
// Plays the part of the phone's store: sends its message with the order and a receipt as JSON,
// then leaves two seconds for the delivery.
void StoreSays(PlayerRun& run, const char* message, const std::string& order) {
  const TextMap answer{{"order", order}, {"text", "receipt"}};
  engine::Fire(engine::NativeMessage{"SDKReceive", message, engine::WriteRecord(answer)});
  run.Play(2);
}

TEST_F(Buying, AStoreThatIsSilentDoesNotStopOtherPurchases) {
  constexpr int32_t kOtherCard = 2;
  const auto [silent, first] = AskStoreFor(run, kEnergyCard);
  // After a minute without an answer the first task gives up, which frees the way for another
  // purchase. Its order stays valid and is paid further down.
  run.Play(60);
  EXPECT_TRUE(silent.Done());
  const auto [bought, second] = AskStoreFor(run, kOtherCard);
  StoreSays(run, "PaySuccess", first);
  // The late payment for the first card waits while the second purchase is still open, and both
  // are delivered once that one is done: 300 and 600 diamonds.
  EXPECT_FALSE(Global<MonthCards>().Running(kEnergyCard)) << "one after the other";
  StoreSays(run, "PaySuccess", second);
  EXPECT_TRUE(bought.Done() && bought.Get());
  EXPECT_TRUE(Global<MonthCards>().Running(kEnergyCard));
  EXPECT_EQ(Diamonds(), 300 + 600);

  const auto [cancelled, third] = AskStoreFor(run, kOtherCard);
  StoreSays(run, "PayCancel", third);
  EXPECT_TRUE(cancelled.Done());
  EXPECT_TRUE(Global<LocalSave>()->paidOrders.empty());
}

void ExpectDeliveryAfterARestart(bool resets_account) {
  const DataFolder device;
  std::optional<PlayerRun> run;
  // emplace destroys the old run before it builds the new one on the same folder, just as a
  // restart does, so only what was saved is carried over.
  const auto start = [&] {
    run.emplace(device.path);
    LoadContent();
  };
  start();
  run->Login();
  const std::string order = AskStoreFor(*run, kEnergyCard).second;
  if (resets_account) EXPECT_TRUE(Finish(Global<AccountOperations>().RpcRecreateAccount(), 0.1));
  start();
  // The answer comes before anyone has logged in, and yet another restart follows. The paid order
  // therefore has to be saved at once and delivered at the next login.
  StoreSays(*run, "PaySuccess", order);
  start();
  run->Login();
  run->Play(1);
  EXPECT_TRUE(Global<MonthCards>().Running(kEnergyCard));
}
TEST(Store, MayAnswerAfterARestart) { ExpectDeliveryAfterARestart(false); }
TEST(Store, MayAnswerAfterTheAccountWasReset) { ExpectDeliveryAfterARestart(true); }

TEST_F(PlayerDays, AnEarlierDateForAVisitTakesNoDaysFromACard) {
  const auto end = [] { return Global<MonthCards>().MonthCardsInfo->month_card_list(0).end_time(); };
  Visit(100);
  run->Change([](auto& call) { localserver::SellMonthCard(call, *Load<DRMonth>(kEnergyCard)); });
  run->Login();
  const int64_t bought = end();
  // Dates jump back and forth around the day of the sale. Counting elapsed days from visit to
  // visit would shorten the card, so its end has to stay the same moment.
  for (const int32_t day : {80, 100, 98, 60, 110}) Visit(day);
  EXPECT_EQ(end(), bought);
}

TEST_F(Buying, WhatCanNoLongerBeDeliveredIsRefundedInDiamonds) {
  const DRMonth& forEver = *MonthCards::NoAdsCard();
  Task<bool> buying = Global<Purchases>().Buy(forEver);
  run.Play(1);
  // The same card arrives from elsewhere while the store's window is open, so the payment that
  // follows buys nothing new.
  run.Change([&](auto& call) { localserver::SellMonthCard(call, forEver); });  // from another device
  Utils::UI::DeleteUI("UIAward");
  run.Play(1);
  // Taken after that other sale, so that the difference holds the refund alone.
  const int64_t before = Diamonds();
  EXPECT_FALSE(Answer(buying)) << "it is no delivery";
  // 14.99 / 9.99 * 1000 is just over 1500.5, which becomes 1501.
  EXPECT_EQ(Diamonds() - before, 1501);  // $14.99 at 1000 for $9.99
  run.Play(0.3);
  EXPECT_THAT(run.Texts("UITips"), testing::Contains(testing::HasSubstr("That offer had ended.")));
  EXPECT_TRUE(Global<LocalSave>()->paidOrders.empty());
  // Now that the card without videos is owned, every card that would add nothing has to be turned
  // down before payment.
  for (const DRMonth& card : Utils::Table::LoadAll<DRMonth>())
    if (GivesNothingNew(card, *Global<MonthCards>().MonthCardsInfo))
      EXPECT_FALSE(Finish(Global<Purchases>().Buy(card))) << "he will never see a video: " << card.Id;
}

TEST_F(Buying, TheServerDecidesWhatAClientRewardIs) {
  auto claim = [](const char* reason) {
    return Finish(Global<MonthCards>().RpcClientReward({{Const::DiamondID, 99999}}, reason));
  };
  EXPECT_FALSE(claim("Because"));
  EXPECT_TRUE(claim("FollowUs:203001"));
  EXPECT_FALSE(claim("FollowUs:203001"));
  // The client asked for 99999, but the server pays its own amount for the reason given, and that
  // reason counts once.
  EXPECT_EQ(Diamonds(), 50);
}

}  // namespace
