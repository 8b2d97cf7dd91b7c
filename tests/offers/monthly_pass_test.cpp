// The month cards' screen.
#include "../ui/player_screens.h"
#include "data/offers/month_cards.h"
#include "data/offers/purchases.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "tables/gift_pack_tables.h"
#include "ui/framework/ui_display.h"
#include "util/time_help.h"

namespace {

// Plays a player through the month cards' screens and checks what the screen says, what the wallet
// holds and whether the red dots are lit. A test opens a screen, presses a handler by name and
// lets time run with run.Play, because answers and redraws come only as time passes. Purchases
// stay pending until the store's test button is pressed, so the press has to come between starting
// one and awaiting it. Clock jumps bring cards to their end or near it while the same run goes on.
TEST_F(PlayerScreens, TheFreeCardPaysOnceEachDay) {
  Utils::UI::OpenUI("UIMonthlyPass");
  run.Play(1);
  engine::Press("OnClickCostBtn");
  run.Play(1);
  EXPECT_EQ(Global<Wallet>()->gem, 10);
  EXPECT_THAT(run.Texts("UIMonthlyPass"), testing::Contains("Claimed"));
  EXPECT_FALSE(CheckRedDot(RedDotType::MonthCard));
  run.Play(Utils::TimeHelp::day, 60);
  EXPECT_TRUE(CheckRedDot(RedDotType::MonthCard));
}

TEST_F(PlayerScreens, WhatAnotherPhoneHasClaimedIsNoLongerOfferedAfterATap) {
  Utils::UI::OpenUI("UIMonthlyPass");
  run.Play(1);
  const std::string& token = run.session->connection().Session->AuthToken;
  // Sent past the client with a callback that drops the answer, so the client still believes that
  // card 5 can be claimed today. The tap below then meets a server that has already paid, and the
  // screen has to end up at "Claimed" all the same.
  run.link->inner->Send({"rpc/rpc_month_card_award", token, "5", 1}, [](const auto&) {});
  engine::Press("OnClickCostBtn");
  run.Play(2);
  EXPECT_THAT(run.Texts("UIMonthlyPass"), testing::Contains("Claimed"));
  EXPECT_FALSE(CheckRedDot(RedDotType::MonthCard));
}

TEST_F(PlayerScreens, TheDotStandsForTheCardsOfItsScreen) {
  constexpr int32_t kScoutsPass = 21, kFreeCard = 5;
  // Buy only returns a pending task here. The store's window needs the second of play before its
  // button can be pressed, and awaiting the task any earlier would wait for a press that comes
  // later.
  auto buying = Global<Purchases>().Buy(*Utils::Table::Load<DRMonth>(kScoutsPass));
  run.Play(1);
  engine::Press("OnClickTestBuy");
  ASSERT_TRUE(Await(std::move(buying)));
  EXPECT_TRUE(CheckRedDot(RedDotType::MonthCard)) << "the free card has never been claimed";
  ASSERT_TRUE(Await(Global<MonthCards>().RpcReceiveMonthAward(kFreeCard)));
  EXPECT_FALSE(CheckRedDot(RedDotType::MonthCard));
  EXPECT_TRUE(CheckRedDot(RedDotType::RecruitPrivilege)) << "where the pass is claimed";
}

TEST_F(PlayerScreens, ACardIsForSaleAgainWhenItRunsOutOnTheScreen) {
  const struct {
    int32_t card;
    const char *screen, *price;
  } cases[] = {{3, "UIMonthlyPass", "$0.99"}, {21, "UIRecruitPrivilege", "$2.99"}};
  for (auto& c : cases) {
    SCOPED_TRACE(c.screen);
    const auto row = Utils::Table::Load<DRMonth>(c.card);
    auto buying = Global<Purchases>().Buy(*row);
    run.Play(1);
    engine::Press("OnClickTestBuy");
    ASSERT_TRUE(Await(std::move(buying)));
    // Stops one minute before the card's end. The two short plays use up about ten seconds of it,
    // so the card still runs when the price is first looked for, and the 60 seconds after that
    // carry it over its end while the screen stays open.
    run.app.PassBy(row->Duration * Utils::TimeHelp::day - 60);
    run.Play(5);
    Utils::UI::OpenUI(c.screen, UISystemRegist::Find(c.screen)->sample());
    run.Play(5);
    EXPECT_THAT(run.Texts(c.screen), testing::Not(testing::Contains(c.price)));
    run.Play(60);
    EXPECT_THAT(run.Texts(c.screen), testing::Contains(c.price));
  }
}

TEST_F(PlayerScreens, TheBattlesCardIsOfferedAloneAndRenewedNearItsEnd) {
  using testing::Contains;
  using testing::Not;
  int inBattle = 0, forEnergy = 0;
  Global<MonthCards>().BattleMonthCardPayEvent = {Owner(run.ears), [&] { ++inBattle; }};
  Global<MonthCards>().PowerMonthCardPayEvent = {Owner(run.ears), [&] { ++forEnergy; }};
  // Closes the award pop-up after each press, so that the next press and the texts read afterwards
  // belong to the screen under test.
  const auto press = [this](const char* button) {
    engine::Press(button);
    run.Play(1);
    Utils::UI::DeleteUI("UIAward");
    run.Play(1);
  };
  const auto buy = [&](const char* button) {
    press(button);
    press("OnClickTestBuy");
  };
  Utils::UI::OpenUI("UIMonthlyPass");
  run.Play(1);
  EXPECT_THAT(run.Texts("UIMonthlyPass"), Not(Contains("Baker's Card")));
  press("OnClickCostBtn");  // the free card
  buy("OnClickCostBtn");
  run.app.PassBy(24 * Utils::TimeHelp::day);
  run.Play(5);
  // 24 days after the purchase there is no renewal yet; one more day brings the button.
  EXPECT_THAT(run.Texts("UIMonthlyPass"), Not(Contains("Renew")));
  run.app.PassBy(Utils::TimeHelp::day);
  run.Play(5);
  buy("OnClickRenewBtn");
  // Renewing adds to what is left instead of starting over: two terms of 30 days less the 25 days
  // gone by are 35 days, and the few seconds played since make it 34d 23h.
  EXPECT_THAT(run.Texts("UIMonthlyPass"), Contains("34d 23h"));

  Utils::UI::DeleteUI("UIMonthlyPass");
  run.Play(1);
  // The card was bought and then renewed, yet the battle hears of it once, and its event is empty
  // after the screen has closed.
  EXPECT_EQ(inBattle, 1);
  EXPECT_EQ(forEnergy, 0) << "this card does not raise the energy cap";
  EXPECT_FALSE(Global<MonthCards>().BattleMonthCardPayEvent);
}

}  // namespace
