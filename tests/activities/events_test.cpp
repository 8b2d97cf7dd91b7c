// Payback, the recharge and training ladders, the resident activity, cards, votes, welfare and trials.
#include "activities/activity_run.h"
#include "activity.pb.h"
#include "data/activities/activity_claims.h"
#include "data/activities/cards_and_votes.h"
#include "data/activities/payback.h"
#include "data/activities/resident_awards.h"
#include "data/challenges/daily_levels.h"
#include "data/core/ask_into.h"
#include "data/core/server_connection.h"
#include "data/main/main_screen.h"
#include "data/player/red_dots.h"
#include "data/shop/discount_draws.h"
#include "framework/enumerations/levels.h"
#include "localserver/tasks.h"
#include "shop.pb.h"
#include "tables/draw_tables.h"
#include "task.pb.h"
#include "ui/reddot/red_dot_item.h"
#include "ui/screens/activities/gacha_cultivate.h"
#include "ui/screens/activities/pass_page.h"
#include "ui/screens/activities/turn_card_cells.h"
#include "ui/screens/activities/vote_round_page.h"
#include "ui/screens/main/pop_ups.h"
#include "ui/screens/shop/slot_strip.h"
#include "ui/widgets/draw.h"
#include "util/text.h"

namespace {

using Const::DiamondID;
using engine::Finish;
using testing::Contains;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;
using Utils::Table::Load;
using Utils::TimeHelp::CurTime;
using Utils::TimeHelp::day;
using Utils::UI::IsOpen;
using Page = Const::TableDefine::FestivalActivityType;

// These ids and the reward ids derived from them are also spelled out inside the raw JSON requests
// further down, such as "actId":1209 with "id":120901. Changing a constant here therefore means
// changing those strings too.
constexpr int32_t kCards = 1104, kVote = 1209, kDoubleShop = 1211, kTraining = 1413, kRank = 1414;
constexpr int32_t kPass = 1415, kTrial = 1417, kTotalRecharge = 3101, kPayback = 3501;
constexpr int32_t kChip = 293750, kBloom = 293751, kFeaturedHero = 501026;
constexpr const char *kFestival = "UIFestivalActivity", *kRebates = "UIRechargeRebates";

struct ActivityEvents : ActivityScreens {
  // Reads the result off the geometry: a symbol counts only if it sits within 0.01 of its strip's
  // own height. A strip that stopped between two symbols adds nothing, so a list shorter than the
  // number of strips means that one did not settle.
  static IntList SymbolsOnTheLine() {
    IntList symbols;
    for (auto* strip : WidgetsOn<DailyDiscountsScrollEff>(kRebates))
      for (auto* symbol : strip->object().AllBelow<RechargePoolPrefab>(false))
        if (std::abs(symbol->object().Position().y - strip->object().Position().y) < 0.01f)
          symbols.push_back(symbol->CurIndex());
    return symbols;
  }
  // Presses the card by its position in the data rather than by its order on screen, then lets
  // time pass. The default of 2 seconds sees the flip through; callers pass about 0.3 to stop in
  // the middle of it. If no card has that position, nothing is pressed and only the time passes.
  void TurnCard(int32_t position, double seconds = 2) {
    for (auto* card : WidgetsOn<TurnCardItemPrefab>(kFestival))
      if (card->data->index == position) engine::Press(*card->btn);
    run.Play(seconds);
  }
};

TEST_F(ActivityEvents, PaybackStripsStopOnTheServersResultAtAnyFrameRate) {
  EnterActivity(kPayback);
  Open(kRebates);
  // Each row of the result table is spun twice, once at 60 frames a second and once in steps of
  // 0.3 seconds, because a coarse step can carry a strip past its stopping point within a single
  // frame.
  for (const DRPaybackGacha& result : Utils::Table::LoadAll<DRPaybackGacha>())
    for (const double step : {1 / 60.0, 0.3}) {
      // Emptied before each spin so that nothing kept from the previous result reaches this one.
      Global<GameSession>().gameData->tempPayback.clear();
      // All strips get the same result id and are started before any time passes, so they spin
      // together during the 4 seconds that follow.
      for (auto* strip : WidgetsOn<DailyDiscountsScrollEff>(kRebates))
        Spawn(strip->SetPayBackData(true, result.Id));
      run.Play(4, step);
      const IntList symbols = SymbolsOnTheLine();
      // Asserted rather than expected, since the check below indexes the list and would read past
      // its end if a strip had not settled.
      ASSERT_EQ(symbols.size(), 3u);
      // Type 5 is the result without a match, for which it is enough that the first two strips
      // differ. Any other type n shows symbol n - 1 on all three strips, so type 1 must give 0, 0,
      // 0.
      if (result.type == 5)
        EXPECT_NE(symbols[0], symbols[1]);
      else
        EXPECT_THAT(symbols, testing::Each(result.type - 1));
    }
}

TEST_F(ActivityEvents, PaybackNeedsAChanceAndTheStakeAndPaysEvenWhenItIsClosedMidSpin) {
  EnterActivity(kPayback);
  Open(kRebates);
  // No purchase has been made yet, so there is no chance to spend and the press ends in a tip.
  Tap(run, kRebates, "OnClickDrewBtn");
  EXPECT_THAT(run.Texts("UITips"), Contains("None left."));
  PayDollars(1);
  run.Grant({{DiamondID, 50}});
  Open(kRebates);
  // The largest stake is 100 against the 50 diamonds granted, so the spin is refused and the price
  // is shown in red.
  Tap(run, kRebates, "OnMax");
  Tap(run, kRebates, "OnClickDrewBtn");
  EXPECT_THAT(run.Texts("UITips"), Contains("Not enough diamonds."));
  EXPECT_THAT(run.Texts(kRebates), Contains("<color=#FF0000>100</color>"));

  // The smallest stake is within the 50 diamonds, so this spin starts. The award is not open yet
  // when the screen is deleted; it has to appear afterwards without the screen that began the
  // spin.
  Tap(run, kRebates, "OnMin");
  Tap(run, kRebates, "OnClickDrewBtn");
  EXPECT_FALSE(IsOpen("UIAward"));
  Utils::UI::DeleteUI(kRebates);
  run.Play(1);
  EXPECT_TRUE(IsOpen("UIAward"));
  EXPECT_GT(Owned(DiamondID), 50);
  // The spin's click lock must not outlive its screen, or the whole interface would stay blocked.
  // The red dot is off as well because the only chance has been used.
  EXPECT_FALSE(ClickLock::Held());
  EXPECT_FALSE(CheckRedDot(RedDotType::PayBack));
}

TEST(PaybackPayout, IsWhatTheShownFactorGivesWithoutItsFraction) {
  DRPaybackGacha result;
  // 1.3f and 4.2f are stored slightly below their decimal values, so 1.3f × 90 comes out just
  // under 117 and bare truncation would give 116. The third case has a real fraction to drop: 1.25
  // × 21 = 26.25 gives 26.
  for (auto [times, stake, payout] : {std::tuple(1.3f, 90, 117), {4.2f, 25, 105}, {1.25f, 21, 26}}) {
    result.Times = times;
    EXPECT_EQ(PayoutOf(result, stake), payout) << times << " × " << stake;
  }
}

TEST_F(ActivityEvents, PaybackShowsThePayoutThoughItsPushIsLost) {
  EnterActivity(kPayback);
  PayDollars(1);
  run.Grant({{DiamondID, 50}});
  Open(kRebates);
  // The delay keeps the call under way while the lines are closed right after the press. With the
  // link deaf the push cannot bring the payout, so the award has to come by another way within the
  // 8 seconds played.
  run.link->delay = 0.3;
  run.link->deaf = true;
  engine::Press("OnClickDrewBtn");
  run.link->CloseLines();
  run.Play(8);
  EXPECT_TRUE(IsOpen("UIAward"));
}

TEST_F(ActivityEvents, PaybackOpensByItselfOnlyAfterAPurchase) {
  // A lambda, so that the condition is evaluated anew after each step instead of once at the
  // start.
  const auto due = [] { return IsDue(PopUpOf(PopUI::Payback)); };
  EnterActivity(kPayback);
  EXPECT_FALSE(due());
  PayDollars(20);
  EXPECT_TRUE(due());
  Open(kRebates);
  WidgetsOn<Tabs>(kRebates).front()->Select(2);
  EXPECT_THAT(run.Texts(kRebates), Contains("Purchases of $15.00 or more earn a spin here."));
  NextDay();  // the chance has run out
  EXPECT_FALSE(due());
}

TEST_F(ActivityEvents, TheDiscountStripsStopOnWhatTheServerRolled) {
  constexpr const char* kScreen = "UIDailyDiscounts";
  // Several days are played so that the strips are checked against more than one roll. The screen
  // is deleted before each new day, which makes the next opening start from that day's roll.
  for (int days = 0; days < 5; ++days) {
    Open(kScreen);
    run.Play(5);
    const auto rolled = Global<DiscountDraws>().GetOpenRandomGacha().gacha;
    const auto shown = run.Texts(kScreen);
    // Exactly one text may carry a discount once the strips have stopped.
    EXPECT_THAT(shown, Contains(HasSubstr("% off")).Times(1));
    // The rolled discount is the share of the price still to be paid: 0.7 gives 100 - 70, shown as
    // "30% off". Rounding keeps a float such as 0.7f from ending up one percent away.
    EXPECT_THAT(shown, IsSupersetOf(
                           {std::to_string(std::lround(100 - 100 * rolled->discount())) + "% off",
                            Utils::Text::GetLanguageText(Load<DRGachaSchedule>(rolled->unit().id())->Name)}));
    Utils::UI::DeleteUI(kScreen);
    NextDay();
  }
}

TEST_F(ActivityEvents, PurchasesAddUpToTheCentAndTheNextRunStartsAnew) {
  EnterActivity(kTotalRecharge);
  // Together these make 4.99, which covers the first two steps of the ladder, claimed in the loop
  // below. The third step asks for 9.99 and must show the total to the cent.
  PayDollars(4);
  PayDollars(0.99f);
  Open("UITotalRecharge");
  for (int step = 0; step < 2; ++step) {
    EXPECT_TRUE(CheckRedDot(RedDotType::NewTotalRecharge));
    Tap(run, "UITotalRecharge", "OnClickTask");
    CloseAward(run);
  }
  EXPECT_FALSE(CheckRedDot(RedDotType::NewTotalRecharge));
  EXPECT_THAT(run.Texts("UITotalRecharge"), IsSupersetOf({"Spend $9.99", "4.99/9.99"}));
  // The purchase reaches the server without the page hearing of it, so the totals are read
  // explicitly. 4.99 + 1 = 5.99 must then appear on the page that is already open.
  DeliverPurchase(1);
  Await(AskInto({"rpc_activity_totalrecharge_info"}, Global<ActivityClaims>().ActivityRechargeInfo));
  EXPECT_THAT(run.Texts("UITotalRecharge"), Contains("5.99/9.99")) << "a purchase that is delivered late";
  PageType page = PageType::None;
  // Records which page the main screen is asked to go to. The listener writes to the local
  // variable by reference, so both have to last until the press below.
  Global<MainScreen>().Skip.Add(Owner(run.ears), [&](auto& jump) { page = jump.page; });
  Tap(run, "UITotalRecharge", "OnClickTask");  // Go
  EXPECT_FALSE(IsOpen("UITotalRecharge"));
  EXPECT_EQ(page, PageType::Shop);

  // Entering the activity again begins a later run. Progress or claims left over from the first
  // run would put the first step of the ladder in another state.
  EnterActivity(kTotalRecharge);
  const auto ladder = Global<ActivityClaims>().RechargeLadder(*Load<DRActivityList>(kTotalRecharge));
  EXPECT_EQ(ladder.front().State(), ClaimState::Open);
  Open("UITotalRecharge");
  // The screen is left open across the end of the run, so it has to notice the end by itself.
  WaitForEndOf(kTotalRecharge);
  EXPECT_THAT(run.Texts("UITotalRecharge"), Contains("The event is over."));
}

TEST_F(ActivityEvents, TrainingPaysOnlyTheOwnerOfTheHero) {
  EnterActivity(kTraining);
  int claims = 0;
  // The callback counts claims. The first press is refused and the second succeeds, so a final
  // count of 1 shows that a refusal does not report a claim.
  const Utils::UIParameter::UIGachaCultivate parameter{Load<DRActivityList>(kTraining),
                                                       {&run.ears, [&] { ++claims; }}};
  Open("UIGachaCultivate", parameter);
  Tap(run, "UIGachaCultivate", "OnReceive");
  EXPECT_THAT(run.Texts("UITips"), Contains("Not finished yet."));
  // Owning the featured hero is the condition of the reward. The screen is opened again so that it
  // shows the new state.
  run.Grant({{kFeaturedHero, 1}});
  Open("UIGachaCultivate", parameter);
  Tap(run, "UIGachaCultivate", "OnReceive");
  CloseAward(run);
  EXPECT_EQ(claims, 1);
  // Asks the server directly, past the screen, to show that the server itself refuses a second
  // payment. The error text is compared letter by letter, so its spelling has to stay as the
  // server sends it.
  EXPECT_EQ(RefusalOf({"rpc_activity_role_cultivate_reward", R"({"actId":1413,"rewardId":141301})"}),
            "AlreadyRecieved");
}

TEST_F(ActivityEvents, TheResidentActivityOpensOnEachRewardInTurnAndStartsAnotherRound) {
  constexpr const char* kScreen = "UIResidentActivity";
  PayDollars(1);
  run.Grant({{DiamondID, 100}});
  // Together with the dollar and the diamonds above, this makes every track due at once: five
  // patrol gains for the tasks and 100 diamonds spent for the spending track. Signing in needs no
  // preparation.
  run.Change([](auto& call) {
    localserver::CountTasks(call, proto::task::PatrolGainCount, 5);
    localserver::Spend(call, {{DiamondID, 100}}, "Test");
  });
  // The order matters. The loop never picks a tab, so each opening must land by itself on the
  // first track that still has a reward, and that is the one whose dot and button are listed next.
  const std::pair<RedDotType, const char*> tracks[] = {
      {RedDotType::ActivitySign, "OnClickTask"},
      {RedDotType::ActivityTask, "OnClickReceiveBtn"},
      {RedDotType::ActivityRecharge, "OnClickReceiveBtn"},
      {RedDotType::ActivityDiamondCost, "OnClickReceiveBtn"}};
  for (const auto& [dot, button] : tracks) {
    EXPECT_TRUE(CheckRedDot(dot));
    Open(kScreen);
    Tap(run, kScreen, button);
    CloseAward(run);
    EXPECT_FALSE(CheckRedDot(dot));
    Tap(run, kScreen, "CloseSelf");
  }
  // The dot of the whole activity goes out only because each of its tracks has been claimed.
  EXPECT_FALSE(CheckRedDot(RedDotType::ResidentActivity));

  PageType page = PageType::None;
  Global<MainScreen>().Skip.Add(Owner(run.ears), [&](auto& jump) { page = jump.page; });
  // With nothing left to claim, the same button leads to where progress is made: the battle page
  // for tasks, the shop for purchases and for spending diamonds.
  for (const auto& [tab, target] : std::initializer_list<std::pair<const char*, PageType>>{
           {"2", PageType::Battle}, {"3", PageType::Shop}, {"4", PageType::Shop}}) {
    Open(kScreen);
    Tap(run, kScreen, "OnClickBtn", tab);
    Tap(run, kScreen, "OnClickReceiveBtn");
    EXPECT_EQ(page, target);
    EXPECT_FALSE(IsOpen(kScreen));
  }

  Open(kScreen);
  Tap(run, kScreen, "OnClickBtn", "3");
  // One dollar has been paid towards a step of 4.99, which leaves 3.99. The late purchase brings
  // this down to 2.99 while the screen stays open.
  EXPECT_THAT(run.Texts(kScreen), Contains("Spend $3.99 more"));
  DeliverPurchase(1);
  EXPECT_THAT(run.Texts(kScreen), Contains("Spend $2.99 more")) << "a purchase that is delivered late";

  const auto& awards = Global<ResidentAwards>();
  // Marks every task of the ladder as claimed directly in the server's data. The client learns of
  // it only through the new login, after which the tab must be gone.
  run.Change([](auto& call) {
    auto& tasks = call.player.template Change<proto::user::ActivityTaskAward>();
    for (const Milestone& task : LadderOf(tasks)) (*tasks.mutable_gained())[task.id] = true;
  });
  LogInAgain();
  Open(kScreen);
  EXPECT_THAT(run.Texts(kScreen), Not(Contains("Tasks"))) << "all are claimed";

  WaitUntil(CurTime() + day);
  // The day on which the activity is entered counts as the first, so one day later the count is 2.
  EXPECT_EQ(awards.ActivitySignInAward->count_days(), 2);
  // One second past the end of the track a new round has begun: the sign-in count is back at 1,
  // not 0, as the current day counts again, and the 100 diamonds spent are forgotten.
  WaitUntil(awards.TrackOf(ResidentActivityType::SignIn).end + 1);
  EXPECT_EQ(awards.ActivitySignInAward->count_days(), 1);
  EXPECT_EQ(awards.ActivityDiamondCostAward->cost(), 0);
}

TEST_F(ActivityEvents, ABoardOfCardsIsTurnedRewardedAndReset) {
  EnterActivity(kCards);
  // A card costs one chip, so nine chips turn exactly the nine cards and leave none for the next
  // board.
  run.Grant({{kChip, 9}});
  EXPECT_FALSE(CheckRedDot(RedDotType::FestivalActivity, int32_t(Page::TurnCard)));
  OpenPageOf(kCards);
  for (int32_t position = 0; position < 9; ++position) {
    TurnCard(position);
    CloseAward(run);
  }
  EXPECT_TRUE(CheckRedDot(RedDotType::FestivalActivity, int32_t(Page::TurnCard)));
  // Read only after the cards are turned, so that gold won from them is not mistaken for the
  // board's own reward of 2000.
  const int64_t gold = Owned(Const::GoldID);
  Tap(run, kFestival, "OnClickReceiveBtn");
  CloseAward(run);
  EXPECT_EQ(Owned(Const::GoldID), gold + 2000);

  Tap(run, kFestival, "OnRefreshBtn");
  // The board is fresh but the chips are gone, so the turn is refused. The reset empties the
  // round's rewards and keeps the running total, which stays at 9 because a refused turn is not
  // counted.
  TurnCard(0, 0.5);
  EXPECT_THAT(run.Texts("UITips"), Contains("You don't have enough for that."));
  const auto board = Global<CardsAndVotes>().Board(kCards);
  EXPECT_TRUE(board->round_rewards().empty());
  EXPECT_EQ(board->total_times(), 9);
}

TEST_F(ActivityEvents, LeavingTheCardsMidFlipLocksNothingAndLosesNoPrize) {
  EnterActivity(kCards);
  run.Grant({{kChip, 2}});
  OpenPageOf(kCards);
  // Stops while the card is still turning, when clicks are locked.
  TurnCard(0, 0.3);
  EXPECT_TRUE(ClickLock::Held());
  // Changing the tab hides the page in the middle of the flip. The lock must go at once, while the
  // prize may still arrive and is closed as usual.
  WidgetsOn<Tabs>(kFestival).front()->Select(int32_t(Page::SignIn));
  EXPECT_FALSE(ClickLock::Held());
  run.Play(2);
  CloseAward(run);

  ChooseTab(kFestival, Page::TurnCard);
  // The same check for the other way out, where the whole screen is destroyed instead of hidden.
  TurnCard(1, 0.3);
  Utils::UI::DeleteUI(kFestival);
  run.Play(0.4);
  EXPECT_FALSE(ClickLock::Held());
  CloseAward(run);
}

TEST_F(ActivityEvents, ACardWhoseAnswerIsLostIsPaidForOnceAndShown) {
  EnterActivity(kCards);
  run.Grant({{kChip, 2}});
  OpenPageOf(kCards);
  // One answer is lost, and 30 seconds leave time to recover from it. Going from 2 chips to 1
  // shows that the card was not charged a second time.
  run.link->lose_answers = 1;
  TurnCard(0, 30);
  CloseAward(run);
  EXPECT_EQ(Owned(kChip), 1);
  // Only card 0 was turned, so its button alone must be off. This shows that the board displays
  // the recovered result as well as having paid for it.
  for (auto* card : WidgetsOn<TurnCardItemPrefab>(kFestival))
    EXPECT_EQ(card->btn->Active(), card->data->index != 0);
}

TEST_F(ActivityEvents, VotesOnTheWinnerPayOnceWhenTheRoundEnds) {
  EnterActivity(kVote);
  EnterActivity(kVote);  // a later run, whose rounds are not at the table's times
  run.Grant({{kBloom, 25}});
  OpenPageOf(kVote);
  EXPECT_THAT(run.Texts(kFestival), IsSupersetOf({"Running", "Not started"}));
  // Looks up the tab's own dot on the screen at each call, so that what is drawn is tested and not
  // just the condition behind it.
  const auto tabHasDot = [] {
    Object& tab = WidgetsOn<Tabs>(kFestival).front()->Item(int32_t(Page::Vote))->object();
    return tab.FindBelow<RedDotItem>()->reddotObj->Active();
  };
  EXPECT_TRUE(tabHasDot());
  // Opens the round, starts a vote, raises the amount to the maximum and confirms, which puts all
  // 25 blooms on the chosen hero.
  for (const char* button : {"OnClickEntryBtn", "OnClickVoteBtn", "OnMostBtn", "OnCostBtn"})
    Tap(run, kFestival, button);
  CloseAward(run);
  EXPECT_THAT(run.Texts(kFestival), Contains("Your blooms: 25"));
  EXPECT_FALSE(tabHasDot());
  // Kept for two uses: refused as unfinished while the round runs, and refused as already received
  // after the page has paid it.
  const Call claim{"rpc_activity_vote_reward", R"({"actId":1209,"id":120901})"};
  EXPECT_EQ(RefusalOf(claim), "PreNotFinish");
  WaitUntil(Utils::TimeHelp::GetAfterDawnTime());
  EXPECT_THAT(run.Texts(kFestival), Contains("Your blooms: 25")) << "the round stays open over midnight";

  // The first round is over two days after the run began. The times come from the listed run
  // because this later run does not follow the table's.
  WaitUntil(Global<Activities>().Listed(kVote).begin + 2 * day);
  Utils::UI::CloseAll();
  LogInAgain();
  EXPECT_TRUE(CheckRedDot(RedDotType::FestivalActivity, int32_t(Page::Vote))) << "at once after a login";
  OpenPageOf(kVote);
  // Taken just before the claim. Each bloom on the winner pays 5 diamonds, so 25 blooms must add
  // 125.
  const int64_t diamonds = Owned(DiamondID);
  for (const char* button : {"OnClickEntryBtn", "OnClickVoteBtn"}) Tap(run, kFestival, button);
  CloseAward(run);
  EXPECT_EQ(Owned(DiamondID), diamonds + 25 * 5);
  EXPECT_EQ(RefusalOf(claim), "AlreadyRecieved");
}

TEST_F(ActivityEvents, TheLastHeroOfARoundCanWinIt) {
  EnterActivity(kVote);
  run.Grant({{kBloom, 25}});
  // The last entry is the edge case for whatever goes through the list of heroes. The vote is sent
  // straight to the server to be sure that it goes to this hero; an empty refusal means it was
  // accepted.
  const int32_t last = Load<DRActivityVote>(120901)->RoleId.back();
  EXPECT_EQ(RefusalOf({"rpc_activity_vote",
                       R"({"actId":1209,"id":120901,"num":25,"targetId":)" + std::to_string(last) + "}"}),
            "");
  run.Play(1);
  CloseAward(run);
  WaitUntil(Global<Activities>().Listed(kVote).begin + 2 * day);
  OpenPageOf(kVote);
  Tap(run, kFestival, "OnClickEntryBtn");
  auto& heroes = *WidgetsOn<ActivityVoteSelectPage>(kFestival).front()->itemlist;
  // The last row has to be scrolled into view and given a moment before its cell is asked for,
  // because the result of CellOf is dereferenced without a check.
  heroes.ScrollTo(heroes.Count() - 1);
  run.Play(0.1);
  // The press is limited to this cell, so that it picks the last hero and not another row with the
  // same button.
  engine::PressBelow(*heroes.CellOf(heroes.Count() - 1), "OnClickSelectBtn");
  Tap(run, kFestival, "OnClickVoteBtn");
  EXPECT_TRUE(IsOpen("UIAward"));
}

TEST_F(ActivityEvents, WelfareLeadsToTheShopAndTheRankingShowsBothViews) {
  EnterActivity(kDoubleShop);
  PageType page = PageType::None;
  Global<MainScreen>().Skip.Add(Owner(run.ears), [&](auto& jump) { page = jump.page; });
  Open(kFestival);
  ChooseTab(kFestival, Page::DoubleChallenge);
  EXPECT_THAT(run.Texts(kFestival), Contains(HasSubstr("Double rewards today: ")));
  EXPECT_THAT(run.Texts(kFestival), Contains("January 19-January 25")) << "it ends at midnight";
  Tap(run, kFestival, "OnClickGoBtn");
  EXPECT_EQ(page, PageType::Shop);
  EXPECT_FALSE(IsOpen(kFestival));

  EnterActivity(kRank);
  const char* host = OpenPageOf(kRank);
  // The text "4" tells the two views apart: it is there in the ranking and must be gone after the
  // switch to the rewards.
  EXPECT_THAT(run.Texts(host), testing::AllOf(Contains("4"), testing::Not(Contains("Vacant"))));
  Tap(run, host, "OnToggle", "Rewards");
  EXPECT_THAT(run.Texts(host), testing::Not(Contains("4")));
  Tap(run, host, "OnWindomShow");
  EXPECT_THAT(run.Texts(host), Contains(HasSubstr("for the top 10: 50")));
}

TEST_F(ActivityEvents, ThePassSellsItsTierOnceAndOpensAStepADay) {
  EnterActivity(kPass);
  const char* host = OpenPageOf(kPass);
  Tap(run, host, "OnClickPurchaseBtn");
  Tap(run, host, "OnClickCostBtn");
  engine::Press("OnClickTestBuy");
  run.Play(1);
  // Once the tier is sold its button must no longer be there to press, and pressing a missing
  // button throws.
  EXPECT_ANY_THROW(engine::Press("OnClickPurchaseBtn"));
  // Two slots can be claimed on the first day, and the dot stays on until both are taken. A day
  // later it must return for the next step.
  for (const char* slot : {"0", "1"}) {
    EXPECT_TRUE(CheckRedDot(RedDotType::NewActivity, int32_t(Page::BattlePass)));
    Tap(run, host, "OnClickIconBtn", slot);
    CloseAward(run);
  }
  EXPECT_FALSE(CheckRedDot(RedDotType::NewActivity, int32_t(Page::BattlePass)));
  WaitUntil(CurTime() + day);
  EXPECT_TRUE(CheckRedDot(RedDotType::NewActivity, int32_t(Page::BattlePass)));
}

TEST_F(ActivityEvents, ListsStayWhereTheyWereScrolledWhenAllIsReadAgain) {
  EnterActivity(kPass);
  Open("UIChapterBox");
  const Object& host = Utils::UI::FindUI(OpenPageOf(kPass))->object();
  // Covers two lists built by different screens, both of them open at the same time.
  for (OSAListAdapter* list : {Utils::UI::FindUI("UIChapterBox")->object().FindBelow<OSAListAdapter>(),
                               host.FindBelow<NewActivityBattlePass>()->itemlist.Get()}) {
    list->SetPlace(0.3f);
    const double offset = list->Offset();
    // At offset 0 a list that jumped back to the top would look the same as one that stayed, so
    // the check below would prove nothing.
    ASSERT_GT(offset, 0);
    // Reads all the login data again, which refreshes the lists while they are scrolled.
    Global<LoginBatch>().Renew();
    run.Play(2);
    EXPECT_EQ(list->Offset(), offset);
  }
}

TEST_F(ActivityEvents, ATrialPaysForItsFirstVictoryAndOpensTheNext) {
  EnterActivity(kTrial);
  // Plays one victory from start to settlement and returns what it paid as diamonds, then gold.
  // Rewards are held from before the start, so the amounts come from this battle alone and no
  // award window gets in the way.
  const auto win = [](int32_t level) {
    proto::user::ArgLevelSettle result;
    result.set_level_now(level);
    result.set_victory(true);
    (*result.mutable_drop_item())[Const::GoldID] = 500;
    HeldRewards held = Global<Rewards>().Hold();
    Finish(Global<Levels>().RpcLevelStart(level), 0.1);
    Finish(Global<DailyLevels>().RpcDayActivityDone(Const::TableDefine::Level::LevelType::Challenge, result),
           0.1);
    const IntMap paid = held.Take();
    return IntList{paid.Get(DiamondID), paid.Get(Const::GoldID)};
  };
  // The second trial is closed until the first is won, and the server enforces this itself.
  EXPECT_EQ(RefusalOf({"rpc_level_start", 4102}), "PreNotFinish");
  const int32_t diamonds = Utils::Table::First(&DRGachaTrail::LevelID, 4101)->FirstReward.Get(DiamondID);
  EXPECT_EQ(win(4101), (IntList{diamonds, 500}));
  // A repeated victory pays nothing at all: neither the first reward nor the 500 gold reported as
  // dropped.
  EXPECT_EQ(win(4101), (IntList{0, 0}));
  // After one victory the second trial no longer names a condition, while the third still waits
  // for the second.
  const auto shown = run.Texts(OpenPageOf(kTrial));
  EXPECT_THAT(shown, testing::Not(Contains("Clear Valka's Trial I first.")));
  EXPECT_THAT(shown, Contains("Clear Valka's Trial II first."));

  EXPECT_EQ(win(4102)[1], 500);
  Global<ServerConnection>().Renewed.Raise();  // the connection was lost and is back
  run.Play(1);
  EXPECT_THAT(run.Texts("UINewActivity"), testing::Not(Contains("Clear Valka's Trial II first.")));
}

TEST_F(ActivityEvents, WhatAPageReadsByItselfNeverCoversIt) {
  // Pairs each activity with the call its page makes by itself to refresh its data.
  const std::pair<int32_t, const char*> kReads[] = {{kVote, "rpc/rpc_activity_vote_info"},
                                                    {kRank, "rpc/rpc_activity_gacha_rankings"},
                                                    {kTrial, "rpc/rpc_gacha_trial_info"}};
  for (const auto& [activity, read] : kReads) {
    EnterActivity(activity);
    OpenPageOf(activity);
    // Set only after the page has opened normally, so that just the read caused by the renewed
    // connection fails. Clearing the sent calls keeps the opening's own read out of the count.
    run.link->refuse = {{read, {gameserver::Reply::Lost, ""}}};
    run.link->sent.clear();
    Global<ServerConnection>().Renewed.Raise();
    run.Play(5);
    // Without proof that the read was really sent, finding the page uncovered would mean nothing.
    EXPECT_GT(run.link->Count(read), 0) << read;
    EXPECT_FALSE(run.Covered()) << read;
    // The next activity has to be entered and opened with a link that answers again.
    run.link->refuse.clear();
  }
}

TEST_F(ActivityEvents, TheServerRefusesWhatIsNotDue) {
  EnterActivity(kCards);
  const struct {
    const char *call, *request, *error;
  } refusals[] = {
      {"rpc_activity_card_gacha", R"({"actId":1104,"extra":9})", "BadInput"},
      {"rpc_activity_card_gacha", R"({"actId":1104})", "CostNotEnough"},
      {"rpc_activity_card_timesreward", R"({"actId":1104,"extra":3})", "PreNotFinish"},
      {"rpc_activity_card_reset", R"({"actId":1104})", "PreNotFinish"},
      {"rpc_activity_vote", R"({"actId":1209,"id":120901,"targetId":501001,"num":1})", "OutDate"},
      {"rpc_activity_totalrecharge_reward", R"({"actId":3101,"id":310101})", "PreNotFinish"},
      {"rpc_activity_totalrecharge_reward", R"({"actId":1104,"id":310101})", "BadInput"},
      {"rpc_activity_role_cultivate_reward", R"({"actId":1413,"rewardId":141301})", "PreNotFinish"},
      {"rpc_activity_sign_in", R"({"awardId":350101})", "BadInput"},  // a day of another sign-in
      {"rpc_activity_diamond_cost", R"({"awardId":201})", "PreNotFinish"},
  };
  // The request is printed on failure, since several rows share the same call.
  for (const auto& [call, request, error] : refusals) EXPECT_EQ(RefusalOf({call, request}), error) << request;
}

}  // namespace
