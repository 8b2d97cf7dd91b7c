// The lucky draw, the dragon treasure, the festival wheel and the draw ranking, against the embedded server.
#include <set>

#include "activities/activity_run.h"
#include "activity.pb.h"
#include "data/activities/dragon_treasure.h"
#include "data/activities/draw_odds.h"
#include "data/activities/gacha_ranking.h"
#include "data/activities/lucky_draw.h"
#include "data/activities/wheel_draw.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "data/shop/shop.h"
#include "data/social/mailbox.h"
#include "engine/services/sounds.h"
#include "game/finger.h"
#include "mail.pb.h"
#include "shop.pb.h"
#include "tables/draw_tables.h"
#include "tables/shop_tables.h"
#include "ui/screens/activities/gacha_cultivate.h"
#include "ui/screens/activities/wheel_draw_widgets.h"
#include "ui/widgets/draw.h"
#include "util/scene_search.h"
#include "util/text.h"

using Const::TableDefine::ActivityType;
using testing::Contains;
using testing::IsSupersetOf;
using testing::Not;
using Utils::UI::IsOpen;
using Page = Const::TableDefine::FestivalActivityType;

namespace {

constexpr int32_t kLucky = 2901, kWheel = 3001, kDragon = 3201, kPayback = 3501, kCultivation = 1413,
                  kHeroDraw = 1406;
constexpr int32_t kCultivatedHero = 501026;
constexpr int32_t kTicket = 293700, kKey = 293702, kLantern = 293704;
constexpr int32_t kChosenSlot = 204, kHeroSlot = 205, kGoldKey = 210001, kDiamondKey = 210003;

// Counts the looping sounds that play.
struct LoopCounter : engine::Speaker {
  // Returns a new number for each sound. Loops whose clip has "music" in its name are left out, so
  // that the background music doesn't count as the sound of a spin.
  int Start(std::shared_ptr<engine::Clip> clip, bool loop, float, float) override {
    if (loop && clip->name.find("music") == std::string::npos) loops.insert(voices);
    return voices++;
  }
  void Change(int, float, float) override {}
  // Also called for voices that were not counted; erasing a number that is not in the set does
  // nothing.
  void Release(int voice, bool) override { loops.erase(voice); }
  std::set<int> loops;
  int voices = 0;
};

struct DrawActivities : ActivityScreens {
  void Tap(const char* handler) {
    engine::Press(handler);
    run.Play(0.6);
  }
  // Waits for the pop-up and closes it. Returns what it showed, and nothing when none came.
  IntMap TakeAward() {
    // Waits up to 15 seconds. The three seconds after that let all cells appear before they are
    // added up.
    for (int step = 0; step < 150 && !IsOpen("UIAward"); ++step) run.Play(0.1);
    IntMap shown;
    if (!IsOpen("UIAward")) return shown;
    run.Play(3);
    for (auto* cell : WidgetsOn<ItemCommonPrefab>("UIAward"))
      shown.Add(cell->data->modelid, int32_t(cell->data->count));
    // The second after closing gives a further pop-up time to open, so that calling TakeAward
    // again tells whether a reward is shown twice.
    Utils::UI::DeleteUI("UIAward");
    run.Play(1);
    return shown;
  }
  // The prize on which the marker rests when it is seen for the last time before the pop-up.
  IntMap PrizeUnderMarker(const char* screen) {
    // Each step overwrites the prize, and so the last one seen before the pop-up remains. A cell
    // counts as marked when its position is less than 1 away from the marker. The pop-up is left
    // open, and TakeAward can be called next to compare.
    IntMap prize;
    for (int step = 0; step < 200 && !IsOpen("UIAward"); ++step) {
      run.Play(0.05, 0.05);
      for (auto* marker : WidgetsOn<RunningLight>(screen))
        for (auto* cell : WidgetsOn<ItemCommonPrefab>(screen))
          if ((cell->object().Position() - marker->object().Position()).Length() < 1)
            prize = {{cell->data->modelid, int32_t(cell->data->count)}};
    }
    return prize;
  }
  void EnterLucky() {
    EnterActivity(kLucky);
    run.Grant({{kTicket, 50}});
  }
  // A prize is chosen as well, because the server refuses a turn in the tower before that.
  void EnterDragon() {
    EnterActivity(kDragon);
    run.Grant({{kKey, 50}});
    engine::Finish(Global<DragonTreasure>().RpcDragonTreasure0ptional(1));
  }
  // As in the tower, a draw is refused until a moon prize is chosen. Here the diamond key goes
  // into slot 204.
  void EnterWheel() {
    EnterActivity(kWheel);
    run.Grant({{kLantern, 200}});
    engine::Finish(Global<WheelDraw>().RpcHalloweenFixMoonSlot(kChosenSlot, kDiamondKey));
  }
};

TEST_F(DrawActivities, TheLuckyMarkerStopsOnThePrizeWithAndWithoutAnimation) {
  EnterLucky();
  Open("UILuckyDraw");
  for (int turn = 0; turn < 6; ++turn) {
    // The first three turns run with the animation, the last three without.
    if (turn == 3) Tap("OnClickSkipAni");
    // Pressed without the pause of Tap, so that the marker is watched from the start and a quick
    // pop-up isn't missed.
    engine::Press("OnClickTurnOne");
    const IntMap marked = PrizeUnderMarker("UILuckyDraw");
    EXPECT_FALSE(marked.empty());
    EXPECT_EQ(TakeAward(), marked);
  }
  // Six turns at one ticket each: 50 - 6.
  EXPECT_EQ(Owned(kTicket), 44);
  EXPECT_THAT(run.Texts("UILuckyDraw"), Contains("Draws: 6"));
  EXPECT_EQ(run.log.errors, 0);
}

TEST_F(DrawActivities, TheFreeTurnReturnsAtMidnightAndChestsKeepTheDotUntilClaimed) {
  EnterLucky();
  Open("UILuckyDraw");
  EXPECT_TRUE(CheckRedDot(RedDotType::LuckyDraw));
  Tap("OnClickFree");
  EXPECT_FALSE(TakeAward().empty());
  // The free turn is used and one draw doesn't reach the first chest, so nothing is left to claim.
  EXPECT_FALSE(CheckRedDot(RedDotType::LuckyDraw));

  Tap("OnClickTurnTen");
  TakeAward();
  EXPECT_TRUE(CheckRedDot(RedDotType::LuckyDraw));
  // 11 draws lie 6/10 of the way from the chest at 5 to that at 15. The first chest sits at 0.08
  // and the next 0.215 further, which gives 0.209.
  EXPECT_NEAR(WidgetsOn<Slider>("UILuckyDraw").at(0)->Value(), 0.08 + 0.6 * 0.215, 0.001);  // 11 of 5 to 15
  Tap("OnClickMilestone");
  EXPECT_EQ(TakeAward(), IntMap({{kTicket, 2}}));
  EXPECT_FALSE(CheckRedDot(RedDotType::LuckyDraw));

  WaitUntil(Utils::TimeHelp::GetAfterDawnTime());
  Tap("OnClickFree");
  EXPECT_FALSE(TakeAward().empty());
  // 50 tickets less 10 for the ten turns, plus 2 from the chest. The two free turns cost nothing.
  EXPECT_EQ(Owned(kTicket), 42);

  EnterActivity(kLucky);  // the next run
  EXPECT_EQ(Global<LuckyDraw>().LuckyDrawInfo->baseinfo().draw_value(), 0);
}

TEST_F(DrawActivities, TheLastDayPromisesNoFurtherFreeTurn) {
  EnterActivity(kLucky);
  const auto promised = [&] {
    return std::ranges::any_of(run.Texts("UILuckyDraw"),
                               [](const std::string& text) { return text.starts_with("Free in"); });
  };
  for (const bool last : {false, true}) {
    // Five hours before the end, the next free turn would fall after the activity, so the
    // countdown to it must be gone.
    if (last) WaitUntil(Global<LuckyDraw>().Activity().end - 5 * 3600);
    Open("UILuckyDraw");
    Tap("OnClickFree");
    TakeAward();
    EXPECT_EQ(promised(), !last);
  }
}

TEST_F(DrawActivities, AFingerThatTapsOnAfterAnAwardBuysNothingMore) {
  const struct {
    int32_t activity;
    const char *screen, *button, *call;
  } kButtons[] = {
      {kLucky, "UILuckyDrawGift", "OnClickBuyShop", "rpc/rpc_lucky_draw_gift_buy"},
      {kDragon, "UIDragonTreasureGift", "OnClickBuyShop", "rpc/rpc_dragon_treasure_gift_buy"},
      {kPayback, "UIRechargeRebates", "OnClickDrewBtn", "rpc/rpc_activity_payback_gacha"},
      {kLucky, "UILuckyDraw", "OnClickTurnOne", "rpc/rpc_lucky_draw_start"},
  };
  // Enough for more than one purchase on each screen. Otherwise a second one could fail for lack
  // of money, and the test would pass without proving anything.
  run.Grant({{Const::GoldID, 9000}, {Const::DiamondID, 5000}, {kTicket, 5}});
  for (const auto& [activity, screen, button, call] : kButtons) {
    SCOPED_TRACE(screen);
    EnterActivity(activity);
    // Two payments, so that a further draw of the rebates would still be possible after the first.
    for (int chance = 0; chance < 2; ++chance) PayDollars(1);
    Open(screen);
    // Kept in a variable because the iterator found below points into it.
    const auto widgets = ReachableWidgets();
    const auto widget = std::ranges::find_if(widgets, [&](auto& each) { return each.Is(button); });
    ASSERT_NE(widget, widgets.end());
    // Taken once, before the pop-up exists. The later taps hit the same point of the screen: they
    // have to close the pop-up without reaching the button beneath it.
    const Vec2 finger = engine::TapPoint(*widget->object()).value();
    run.link->sent.clear();
    engine::TapAt(finger);
    for (int step = 0; step < 100 && !IsOpen("UIAward"); ++step) run.Play(0.1);
    run.Play(1);
    for (int tap = 0; tap < 2; ++tap) {
      engine::TapAt(finger);
      run.Play(0.5);
    }
    EXPECT_FALSE(IsOpen("UIAward"));
    // Counts requests and not goods, so even a purchase that the server refuses would be noticed.
    EXPECT_EQ(run.link->Count(call), 1);
    Utils::UI::CloseAll();
  }
}

TEST_F(DrawActivities, FullLuckWinsAGrandPrize) {
  EnterLucky();
  auto& lucky = Global<LuckyDraw>();
  run.Change([&](auto& call) {
    auto& info = call.player.template Change<proto::activity::LuckyDrawInfo>();
    // One below the maximum, so that the next turn fills the luck. That turn must win one of the
    // grand prizes and set the luck back to 0.
    info.mutable_baseinfo()->set_lucky_value(lucky.Wheel().MaxNumeber - 1);
  });
  // The call returns the number of the cell that won. PrizeCells lists the wheel's prizes in the
  // same order, so the number leads to the item.
  const auto cell = size_t(engine::Finish(lucky.RpcLuckyDrawTurn(1, false)).value());
  EXPECT_THAT(lucky.Wheel().BigRewardID,
              Contains(PrizeCells(lucky.Wheel(), &DRLuckyDrawData::DropWeight)[cell].Item));
  EXPECT_EQ(lucky.LuckyDrawInfo->baseinfo().lucky_value(), 0);
}

TEST_F(DrawActivities, APlayerWithoutTicketsIsLedToPacksThatSellUpToTheirLimit) {
  EnterActivity(kLucky);
  run.Grant({{Const::GoldID, 9000}});
  Open("UILuckyDraw");
  Tap("OnClickTurnOne");
  ASSERT_TRUE(IsOpen("UILuckyDrawGift"));
  // One tap more than the limit allows. The third must not even send a request, so two are
  // counted, and the two packs together bring four tickets.
  for (int purchase = 0; purchase < 3; ++purchase) {
    Tap("OnClickBuyShop");
    TakeAward();
  }
  EXPECT_EQ(Owned(kTicket), 4);
  EXPECT_EQ(run.link->Count("rpc/rpc_lucky_draw_gift_buy"), 2);
  EXPECT_THAT(run.Texts("UILuckyDrawGift"), Contains("Left: 0"));
}

TEST_F(DrawActivities, TheTowerIsClimbedToTheChosenPrize) {
  EnterActivity(kDragon);
  run.Grant({{kKey, 50}});
  const auto& dragon = Global<DragonTreasure>();
  Open("UIDragonTreasure");
  Tap("OnClickTurnOne");
  // Without a choice the turn is not made, and no key is spent.
  EXPECT_EQ(Owned(kKey), 50);  // nothing is chosen yet
  Tap("OnClickOptional");
  EXPECT_THAT(run.Texts("UIDragonTreasureChooseReward"), Contains("Round 5"));  // when it opens
  Tap("OnClickSelect");
  Tap("OnClickOptionOk");

  IntMap last;
  // Ends when the round changes, which winning the chosen prize does. The limit of 19 turns keeps
  // a tower that is never finished from running on forever.
  for (int turn = 0; turn < 19 && dragon.Round() == 1; ++turn) {
    engine::Press("OnClickTurnOne");
    last = PrizeUnderMarker("UIDragonTreasure");
    EXPECT_EQ(TakeAward(), last);
  }
  EXPECT_EQ(last, IntMap({{kGoldKey, 3}}));
  // The new round starts on the first floor with no prize chosen, so the player has to choose
  // again.
  EXPECT_EQ(std::tuple(dragon.Round(), dragon.Floor(), dragon.ChosenPrize()), std::tuple(2, 1, 0));

  // The finished round and the draw task each leave a reward on a page of their own. Both light
  // the same dot, which must stay on until the second one is claimed.
  for (auto [page, claim] :
       {std::pair("OnClickOptional", "OnClickReceive"), {"OnClickDrawTask", "OnClickTask"}}) {
    EXPECT_TRUE(CheckRedDot(RedDotType::DragonActivity));
    Tap(page);
    Tap(claim);
    EXPECT_TRUE(TakeAward().Has(kKey));
    Utils::UI::CloseAll("UIDragonTreasure");
    run.Play(1);
  }
  EXPECT_FALSE(CheckRedDot(RedDotType::DragonActivity));
  EXPECT_EQ(run.log.errors, 0);
}

TEST_F(DrawActivities, TheTowerOpensAfterItsLoginAnswerWasLost) {
  EnterDragon();
  // Just the tower's own login request is refused. The line is mended before the screen opens,
  // which then has to get the missing record by itself.
  run.link->refuse["rpc/rpc_dragon_treasure_info"] = {gameserver::Reply::Refused, R"({"code":0})"};
  LogInAgain();
  run.link->Mend();
  Utils::UI::CloseAll();
  Open("UIDragonTreasure");
  Tap("OnClickTurnOne");
  EXPECT_FALSE(TakeAward().empty());
}

TEST_F(DrawActivities, AnUpdateOfItsRowsLeavesNobodyStuckInTheTower) {
  EnterDragon();
  // Leaves the player with a state that the current table can't produce: all six slots won on a
  // floor that was not left, and a chosen row that no longer exists. The choice has to count as
  // none, and the next turn must still lead up.
  run.Change([](auto& call) {
    auto& tower = *call.player.template Change<proto::activity::DragonTreasureInfo>().mutable_baseinfo();
    for (int slot = 0; slot < 6; ++slot) tower.add_reawrds(slot);  // also the one that leads up
    tower.set_optional_tableid(99);
  });
  Open("UIDragonTreasure");
  Tap("OnClickTurnOne");
  EXPECT_THAT(run.Texts("UITips"), Contains(Utils::Text::GetLanguageText("Tips_WheelDrawNeedSelectReward")));
  engine::Finish(Global<DragonTreasure>().RpcDragonTreasure0ptional(1));
  Tap("OnClickTurnOne");
  EXPECT_FALSE(TakeAward().empty());
  EXPECT_EQ(Global<DragonTreasure>().Floor(), 2);
}

TEST_F(DrawActivities, ASkinThatThePlayerHasIsShownAsTheKeepsakesThatHeWouldGet) {
  constexpr int32_t kWheelSkin = 701001, kTowerSkin = 701002;
  const auto shows = [&](const char* screen, int32_t item) {
    return std::ranges::any_of(WidgetsOn<ItemCommonPrefab>(screen),
                               [=](auto* cell) { return cell->data->modelid == item; });
  };
  // The first pass shows both skins as prizes. In the second the player owns them, so the cells
  // must no longer show them.
  for (const bool owned : {false, true}) {
    if (owned) run.Grant({{kWheelSkin, 1}, {kTowerSkin, 1}});
    EnterDragon();
    Open("UIDragonTreasureChooseReward");
    EXPECT_EQ(shows("UIDragonTreasureChooseReward", kTowerSkin), !owned);
    EnterWheel();
    Open("UIWheelDraw");
    EXPECT_EQ(shows("UIWheelDraw", kWheelSkin), !owned);
    Utils::UI::CloseAll();
  }
}

TEST_F(DrawActivities, TheWheelMarksItsStarsAndTheSeventhWinsAMoon) {
  EnterActivity(kWheel);
  EXPECT_FALSE(CheckRedDot(RedDotType::HalloweenActivity));
  // The first round costs seven lanterns, one for each star, so one remains at the end.
  run.Grant({{kLantern, 8}});
  EXPECT_TRUE(CheckRedDot(RedDotType::HalloweenActivity));
  Open("UIWheelDraw");
  Tap("TurnOnce");  // asks for the choice instead
  engine::PressBelow(WidgetsOn<SelectAwardPage>("UIWheelDraw").at(0)->object(), "OnClickCell");
  Tap("OnClickConfirm");
  // Collects the prizes whose cells carry the mark of a won star.
  const auto marked = [] {
    IntMap prizes;
    for (auto* cell : WidgetsOn<WheelDrawAwardCell>("UIWheelDraw"))
      if (auto& item = cell->itemCommonPrefab->data; cell->wonMark->Active())
        prizes.Add(item->modelid, int32_t(item->count));
    return prizes;
  };

  Tap("TurnOnce");
  const IntMap star = TakeAward();
  EXPECT_EQ(star.size(), 1u);
  EXPECT_EQ(marked(), star);

  Tap("TurnRound");
  const IntMap rest = TakeAward();
  ASSERT_EQ(marked().size(), 1u);  // the stars have begun anew
  EXPECT_TRUE(rest.Has(marked().Last().first));
  EXPECT_EQ(Owned(kLantern), 1);
  EXPECT_THAT(run.Texts("UIWheelDraw"), IsSupersetOf({"2", "14"}));  // the second round's prices
  // The one lantern left doesn't pay for a star of the second round, which costs 2, or 14 for all
  // seven.
  EXPECT_FALSE(CheckRedDot(RedDotType::HalloweenActivity));
  EXPECT_EQ(run.log.errors, 0);
}

TEST_F(DrawActivities, AChoiceAfterTheWheelsEndIsNotSent) {
  EnterActivity(kWheel);
  Open("UIWheelDraw");
  // The clock passes the end while the screen stays open, and without a new login. The client must
  // notice this itself, show the tip and send nothing.
  run.app.PassBy(8 * 86'400);
  run.Play(3);
  run.link->sent.clear();
  Tap("OnClickCell");  // an empty moon
  engine::PressBelow(WidgetsOn<SelectAwardPage>("UIWheelDraw").at(0)->object(), "OnClickCell");
  Tap("OnClickConfirm");
  EXPECT_EQ(run.link->Count("rpc/rpc_halloween_fix_moon_slot"), 0);
  EXPECT_THAT(run.Texts("UITips"), Contains(Utils::Text::GetLanguageText("Tips_ActivityEnd")));
}

TEST_F(DrawActivities, ThePurseFollowsTheServerWhileTheWheelTurns) {
  EnterWheel();
  Open("UIWheelDraw");
  Tap("TurnRound");
  run.Play(1);
  EXPECT_FALSE(IsOpen("UIOpenBox"));
  // 193 is what remains of 200 lanterns after a round of seven. The purse must show it before the
  // wheel has come to rest and the prizes are shown.
  EXPECT_THAT(run.Texts("UIWheelDraw"), IsSupersetOf({"193", "800"}));
}

TEST_F(DrawActivities, EveryMoonIsWonOnceAndAnOwnedHeroComesAsKeepsakes) {
  EnterWheel();
  // The player gets the hero of slot 205 beforehand, so that this moon has to pay its replacement,
  // 291313.
  run.Grant({{501013, 1}});
  IntMap moons;
  // One round more than there are moons. The last one finds nothing left to win and must still be
  // answered.
  for (int round = 0; round < kWheelSlots + 1; ++round) {
    const WheelAnswer answer = engine::Finish(Global<WheelDraw>().RpcHalloweenDraw(true));
    if (answer->has_moonreward()) moons.Add(answer->moonreward().slotid(), answer->moonreward().itemid());
  }
  EXPECT_EQ(moons.size(), size_t(kWheelSlots));
  EXPECT_EQ(moons.Get(kChosenSlot), kDiamondKey);
  EXPECT_EQ(moons.Get(kHeroSlot), 291313);
  // The moon of slot 204 has been won by now, so its prize can't be changed any more.
  EXPECT_EQ(RefusalOf({"rpc_halloween_fix_moon_slot", R"({"slotId":204})"}), "AlreadyRecieved");
  Open("UIWheelDraw");
  EXPECT_THAT(run.Texts("UIWheelDraw"), Not(Contains("Seven stars win a moon prize")));
}

TEST_F(DrawActivities, AnUpdateOfItsPrizesLeavesNobodyStuckAtTheWheel) {
  EnterActivity(kWheel);
  run.Grant({{kLantern, 200}});
  // Records on the server that the moon of slot 204 was won with a prize that it no longer offers.
  // The wheel must still open and turn.
  run.Change([](auto& call) {
    auto& player = call.player.template Change<proto::activity::HalloweenPlayerData>();
    player.add_moonpoolrewarded(kChosenSlot);
    (*player.mutable_moonrewared())[kChosenSlot] = kTicket;  // no candidate any more
  });
  Open("UIWheelDraw");
  Tap("TurnOnce");
  EXPECT_FALSE(TakeAward().empty());
}

TEST_F(DrawActivities, TheShowcaseKeepsOneFigureAfterQuickTaps) {
  EnterWheel();
  Open("UIWheelDraw");
  PortraitChangeNode& showcase = *WidgetsOn<PortraitChangeNode>("UIWheelDraw").at(0);
  // The second change comes before the first has finished. Once both are over, exactly one figure
  // may be left below the node.
  showcase.OnClickChange();
  showcase.OnClickChange();
  run.Play(4);
  EXPECT_EQ(showcase.figure->object().children().size(), 1u);
  EXPECT_EQ(showcase.prizeName->text, "Carnival Zola");
  // The showcase goes on to the next prize by itself.
  run.Play(2);
  EXPECT_EQ(showcase.prizeName->text, "Beacon's cog");
}

TEST_F(DrawActivities, AnInterruptedDrawLosesNoPrizeAndLocksNothing) {
  // Each row names the function that prepares its draw, so that the same five interruptions can be
  // played on all three screens.
  const struct {
    void (DrawActivities::*enter)();
    int32_t activity;
    const char *screen, *turn;
  } kDraws[] = {{&DrawActivities::EnterLucky, kLucky, "UILuckyDraw", "OnClickTurnOne"},
                {&DrawActivities::EnterDragon, kDragon, "UIDragonTreasure", "OnClickTurnOne"},
                {&DrawActivities::EnterWheel, kWheel, "UIWheelDraw", "TurnOnce"}};
  for (const auto& draw : kDraws) {
    SCOPED_TRACE(draw.screen);
    // The first call must find a pop-up, the second must wait in vain for another, and after that
    // no lock may block the player's taps.
    const auto shownOnce = [&] { return !TakeAward().empty() && TakeAward().empty() && !ClickLock::Held(); };
    (this->*draw.enter)();

    Open(draw.screen);
    // Refuses just the next request. The reward granted after it has nothing to do with the draw
    // and must not be held back by a spin that never began.
    run.link->refuse_next = {1, "NotAllowed"};
    Tap(draw.turn);
    EXPECT_FALSE(ClickLock::Held());
    run.Change([](auto& call) { localserver::GrantAward(call, {{Const::GoldID, 5}}, "Test"); });
    EXPECT_TRUE(shownOnce()) << "another reward after a refused draw";

    Tap(draw.turn);
    // The prize is already won on the server, so it has to be shown although the screen that would
    // have announced it is gone.
    Utils::UI::DeleteUI(draw.screen);
    EXPECT_TRUE(shownOnce()) << "closed during the spin";

    Open(draw.screen);
    // The answer takes 0.3 seconds. Press is used instead of Tap, whose 0.6 seconds would let the
    // answer arrive before the line is closed.
    run.link->delay = 0.3;
    run.link->deaf = true;
    engine::Press(draw.turn);
    run.link->CloseLines();
    EXPECT_TRUE(shownOnce()) << "the line drops before the reward is pushed";
    run.link->Mend();
    run.Play(12);  // until the next try to reconnect

    // Here the answer has arrived within Tap's pause, and the line drops while the marker is still
    // running.
    Tap(draw.turn);
    run.link->CloseLines();
    EXPECT_TRUE(shownOnce()) << "the line drops during the spin";

    // Four seconds are enough to start a turn but not to see its end. The prize must still be
    // shown, and the next tap gets the tip instead of a draw.
    WaitUntil(Global<Activities>().Listed(draw.activity).end - 4);
    Tap(draw.turn);
    EXPECT_TRUE(shownOnce()) << "the activity ends during the spin";
    EXPECT_THAT(run.Texts(draw.screen), Contains(Utils::Text::GetLanguageText("Tips_ActivityEnd")));
    Tap(draw.turn);
    EXPECT_THAT(run.Texts("UITips"), Contains(Utils::Text::GetLanguageText("Tips_ActivityEnd")));
    Utils::UI::CloseAll();
  }
}

TEST_F(DrawActivities, TheSpinSoundEndsWithTheSpinOrWithItsScreen) {
  // The game's sounds own the counter from here on, and `loops` refers into it, so the speaker
  // must not be replaced before the test ends.
  auto& speaker = App::State<engine::Sounds>().speaker = std::make_unique<LoopCounter>();
  const auto& loops = static_cast<LoopCounter&>(*speaker).loops;
  EnterLucky();
  Open("UILuckyDraw");
  // The first pass lets the spin run out; the second closes the screen in the middle of it. The
  // loop has to stop in both.
  for (const bool close : {false, true}) {
    Tap("OnClickTurnOne");
    EXPECT_EQ(loops.size(), 1u);
    if (close) Tap("CloseSelf");
    TakeAward();
    EXPECT_TRUE(loops.empty());
  }
}

TEST_F(DrawActivities, TheMarkerRunsOnTheRightFloorAfterAnAnswerWasLost) {
  EnterDragon();
  Open("UIDragonTreasure");
  // Every slot but the one that leads up has been won.
  run.Change([](auto& call) {
    auto& tower = *call.player.template Change<proto::activity::DragonTreasureInfo>().mutable_baseinfo();
    for (int slot = 0; slot < 5; ++slot) tower.add_reawrds(slot);
  });
  // Answers are lost until Mend is called. The server still carries out the turn and moves the
  // player up, but the client is not told about it in the answer.
  run.link->lose_answers = INT32_MAX;
  Tap("OnClickTurnOne");
  run.Play(95);  // until it is given up
  EXPECT_FALSE(TakeAward().empty());
  run.link->Mend();

  // If the client still took the player to be on the old floor, the marker would stop on a prize
  // other than the one that the pop-up shows.
  engine::Press("OnClickTurnOne");
  const IntMap marked = PrizeUnderMarker("UIDragonTreasure");
  EXPECT_EQ(TakeAward(), marked);
}

TEST_F(DrawActivities, AClaimThatGotNoAnswerIsShownAsTakenOnceTheRecordsAreReadAgain) {
  const struct {
    int32_t activity;
    const char *screen, *claim, *call;
    std::any parameter{};
    const char* panel = nullptr;  // what opens the list on the screen
  } kClaims[] = {
      {kDragon, "UIDragonTreasureChooseReward", "OnClickReceive", "rpc/rpc_dragon_treasure_round_receive"},
      {kDragon, "UIDragonTreasureTask", "OnClickTask", "rpc/rpc_dragon_treasure_task_receive"},
      {kCultivation, "UIGachaCultivate", "OnReceive", "rpc/rpc_activity_role_cultivate_reward",
       Utils::UIParameter::UIGachaCultivate{Utils::Table::Load<DRActivityList>(kCultivation)}},
      {kHeroDraw, "UINewActivity", "OnReceiveBtn", "rpc/rpc_gacha_times_reward",
       Utils::UIParameter::UINewActivity{Page::Gacha, ActivityType::Gacha}, "OnClickBox"}};
  for (const auto& claim : kClaims) {
    SCOPED_TRACE(claim.screen);
    EnterActivity(claim.activity);
    run.Grant({{kCultivatedHero, 1}});
    // Meets the conditions of the tower's round, its tasks and the draw count together, while the
    // hero granted above serves the cultivation. So the loop needs no special case for any row.
    run.Change([](auto& call) {
      auto& info = call.player.template Change<proto::activity::DragonTreasureInfo>();
      info.mutable_roundinfo()->set_round_progress(1);
      info.mutable_taskinfo()->set_progress(3);
      auto& pools = *call.player.template Change<proto::shop::ShopInfo>().mutable_activity_gacha();
      for (auto& [id, pool] : *pools.mutable_gachas()) pool.set_total_count(10);
    });
    // The records were changed on the server behind the client's back, and the login reads them
    // again.
    LogInAgain();
    Utils::UI::CloseAll();
    Open(claim.screen, claim.parameter);
    if (claim.panel) Tap(claim.panel);
    run.link->sent.clear();
    run.link->lose_answers = INT32_MAX;
    Tap(claim.claim);
    run.Play(95);  // until it is given up
    // A request without an answer may be repeated, so the number is not fixed. What matters is
    // that the claim reached the server.
    EXPECT_GT(run.link->Count(claim.call), 0);
    run.link->Mend();
    run.Play(45);  // all is read again
    EXPECT_FALSE(TakeAward().empty());

    run.link->sent.clear();
    // Two outcomes are right: the button is gone, and pressing it throws, or it is there and does
    // nothing. In both cases no further request may be sent.
    try {
      Tap(claim.claim);
    } catch (const std::exception&) {  // the button is gone
    }
    EXPECT_EQ(run.link->Count(claim.call), 0);
  }
}

TEST_F(DrawActivities, TheServerRefusesWhatIsNotDue) {
  // The order matters: the second free turn is refused as used up just because the one before it
  // was accepted. The rows of one activity stand together for the same reason.
  const struct {
    int32_t activity;
    const char *call, *payload, *refusal;
  } kCases[] = {
      {kLucky, "rpc_lucky_draw_start", R"({"drawCnt":1})", "CostNotEnough"},
      {kLucky, "rpc_lucky_draw_start", R"({"drawCnt":-10})", "BadInput"},
      {kLucky, "rpc_lucky_draw_start", R"({"isfree":true,"drawCnt":10})", "BadInput"},
      {kLucky, "rpc_lucky_draw_start", R"({"isfree":true,"drawCnt":1})", ""},
      {kLucky, "rpc_lucky_draw_start", R"({"isfree":true,"drawCnt":1})", "TimesMaxLimit"},
      {kLucky, "rpc_lucky_draw_box_received", R"({"id":1})", "PreNotFinish"},
      {kLucky, "rpc_lucky_draw_shop_buy", R"({"id":1})", "CostNotEnough"},
      {kLucky, "rpc_dragon_treasure_gift_buy", "1", "OutDate"},
      {kDragon, "rpc_dragon_treasure_start", "", "PreNotFinish"},
      {kDragon, "rpc_dragon_treasure_optional", "6", "PreNotFinish"},
      {kDragon, "rpc_dragon_treasure_task_receive", "", "NoRewardFind"},
      {kDragon, "rpc_dragon_treasure_shop_buy", "99", "BadInput"},
      {kDragon, "rpc_halloween_draw", "{}", "OutDate"},
      {kWheel, "rpc_halloween_draw", "{}", "PreNotFinish"},
      {kWheel, "rpc_halloween_fix_moon_slot", R"({"slotId":204,"itemId":203001})", "BadInput"},
      {kWheel, "rpc_halloween_fix_moon_slot", R"({"slotId":207,"itemId":203001})", "BadInput"},
      {kWheel, "rpc_lucky_draw_start", R"({"isfree":true,"drawCnt":1})", "OutDate"},
  };
  int32_t entered = 0;
  for (const auto& c : kCases) {
    // exchange stores the new activity and returns the one before, so an activity is entered once
    // for its group of rows. Entering it for each row would move the clock to its next run and
    // begin its records anew.
    if (std::exchange(entered, c.activity) != c.activity) EnterActivity(c.activity);
    EXPECT_EQ(RefusalOf({c.call, c.payload}), c.refusal) << c.call << " " << c.payload;
  }
}

TEST_F(DrawActivities, TheRankingCountsDrawsAndPaysByMailAfterItsEnd) {
  constexpr int32_t kRanking = 1414, kPool = 93600;
  EnterActivity(kRanking);
  auto& ranking = Global<GachaRanking>();
  // Makes that many ten-draws more, loads the ranking again and returns the player's place. The
  // draws add up over the calls: 0, then 40, then 90.
  const auto placeAfter = [&](int tenDraws) {
    const auto pool = Utils::Table::Load<DRShop>(kPool);
    for (int i = 0; i < tenDraws; ++i) {
      run.Grant(Global<Shop>().PriceOf(*pool, kTenDraw).Price());
      EXPECT_TRUE(engine::Finish(Global<Shop>().PrcBuyEquipGacha(pool, kTenDraw)));
    }
    EXPECT_TRUE(engine::Finish(ranking.ReqGachaRankInfo(kRanking)));
    return ranking.GachaRankInfo->self_record().rank();
  };
  // Without a draw the player has no place, which is 0, while the list itself already starts with
  // a first place.
  EXPECT_EQ(placeAfter(0), 0);
  EXPECT_EQ(ranking.GachaRankInfo->records(0).rank(), 1);
  EXPECT_GT(placeAfter(4), 10);  // too few draws for the best ten
  EXPECT_EQ(placeAfter(5), 1);

  const auto rewardMails = [] {
    return std::ranges::count(Global<Mailbox>().EmailInfo->mails(), "Your place in the draw ranking",
                              &proto::mail::mail::title);
  };
  WaitForEndOf(kRanking);
  // Two days and two logins follow the end, to show that the mail is not sent again with either of
  // them.
  NextDay();
  NextDay();
  EXPECT_EQ(rewardMails(), 1);
}

TEST_F(DrawActivities, ARankingThatDoesNotLoadIsNotReplacedByThatOfTheEventBefore) {
  constexpr int32_t kHeroRanking = 1414, kTreasureRanking = 1514;
  EnterActivity(kHeroRanking);
  const char* host = OpenPageOf(kHeroRanking);
  // Copied, because the record from which it comes is replaced when another ranking loads.
  const std::string best = Global<GachaRanking>().GachaRankInfo->records(0).user_name();
  EXPECT_THAT(run.Texts(host), Contains(best));
  WaitForEndOf(kHeroRanking);  // he stays logged in
  run.Play(5);
  Utils::UI::CloseAll();
  // The second ranking gets no answer, while the first one is still in memory. Its page must then
  // not show the names of the event before.
  run.link->lose_answers = INT32_MAX;
  OpenPageOf(kTreasureRanking);
  EXPECT_THAT(run.Texts(host), Not(Contains(best)));
  run.link->Mend();
}

TEST_F(DrawActivities, TheTipsListEachPrizeWithItsShare) {
  // The third number of each prize is its weight. Gold has 1 of 8, which is 12.50%, and the
  // diamonds have 7 of 8. The item 0 stands for a prize that the player chooses, and as the sole
  // entry it has 100%.
  DrawDetails() = {"LuckyDraw_Desc",
                   Odds({{Const::GoldID, 5, 1}, {Const::DiamondID, 2, 7}}),
                   {{"Top", Odds({{0, 0, 1}})}}};
  Open("UIDrawActivityTips");
  // The second tab holds the odds.
  engine::Press(WidgetsOn<Toggle>("UIDrawActivityTips").at(1)->object());
  run.Play(1);
  EXPECT_THAT(run.Texts("UIDrawActivityTips"),
              IsSupersetOf({"Gold", "×5", "12.50%", "87.50%", "Top", "A prize of your choice", "100.00%"}));
}

}  // namespace

TEST_F(DrawActivities, StarsFallBeforeTheResultOfAWish) {
  constexpr int32_t kWishes = 1406, kFeather = 293600;
  EnterActivity(kWishes);
  run.Grant({{kFeather, 1}});
  Object& stars = *Utils::FindChild(Utils::UI::FindUI(OpenPageOf(kWishes))->object(), "Stars");
  // A star can be hidden by its object or by its colour, so both must let it through.
  const auto visible = [&] {
    return std::ranges::any_of(stars.AllBelow<Image>(false),
                               [](Image* star) { return star->object().alpha > 0 && star->color.a > 0; });
  };
  EXPECT_FALSE(visible());
  // Tap leaves 0.6 seconds, which fall within the stars. Two seconds later they must be gone and
  // the result open.
  Tap("OnClickPurchaseBtn");
  EXPECT_TRUE(visible());
  EXPECT_FALSE(IsOpen("UIOpenBox"));
  run.Play(2);
  EXPECT_FALSE(visible());
  EXPECT_TRUE(IsOpen("UIOpenBox"));
}
