// The two hosts of activity pages, and the pages for signing in, tasks, packs, the shop, draws and the
// dungeon.
#include "activities/activity_run.h"
#include "activity.pb.h"
#include "data/activities/activity_sign_ins.h"
#include "data/challenges/daily_levels.h"
#include "data/levels/level_rules.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "localserver/tasks.h"
#include "tables/level_tables.h"
#include "task.pb.h"
#include "ui/screens/shop/shop_cost_btn.h"
#include "ui/widgets/draw.h"

namespace {

using Const::TableDefine::ActivityType;
using Const::TableDefine::Function;
using Page = Const::TableDefine::FestivalActivityType;
using testing::Contains;
using testing::Not;
using Utils::UI::IsOpen;

constexpr int32_t kFrostSignIn = 1101, kFrostPacks = 1102, kFrostDraw = 1103, kFrostTasks = 1107,
                  kFrostDungeon = 1108, kHeroSignIn = 1401, kHeroDraw = 1406;
constexpr int32_t kWishFeather = 293600, kSnowGlobe = 293602;
constexpr const char *kFestival = "UIFestivalActivity", *kEvent = "UINewActivity";

// Builds the call without sending it, and RefusalOf later gives the server's answer to it, empty
// when it accepts. Activity and row are separate, so a test can pair a row with an activity that
// it doesn't belong to, as with 140101 and the fair's sign-in below.
Call SignIn(int32_t activity, int32_t row) {
  proto::activity::ActivitySignInRewardReq request;
  request.set_act_id(activity);
  request.set_id(row);
  return {"rpc_activity_signin_reward", request};
}

TEST_F(ActivityScreens, AJumpToAPageThatIsNotOpenShowsTheFirstOne) {
  EnterActivity(1503);
  // This event has no sign-in page to jump to, so the prize of the first page has to appear
  // instead. The jump to Page::Task then shows that an open page is really reached, because that
  // prize is gone from the texts.
  Open(kEvent, Utils::UIParameter::UINewActivity{Page::SignIn, ActivityType::PayGacha});
  EXPECT_THAT(run.Texts(kEvent), Contains("Cinder Star"));
  Open(kEvent, Utils::UIParameter::UINewActivity{Page::Task, ActivityType::PayGacha});
  EXPECT_THAT(run.Texts(kEvent), Contains("Defeat 10 bosses."));
  EXPECT_THAT(run.Texts(kEvent), Not(Contains("Cinder Star")));
  Tap(run, kEvent, "OnClickBackGround");

  // Here the whole event is closed, not just one page, so there is no first page to fall back on.
  // The screen must stay shut without logging an error.
  Open(kEvent, Utils::UIParameter::UINewActivity{Page::SignIn, ActivityType::Gacha});
  EXPECT_FALSE(IsOpen(kEvent)) << "the hero event is over";
  EXPECT_EQ(run.log.errors, 0);
}

TEST_F(ActivityScreens, TheFestivalClosesAtItsEndAndADrawInProgressIsStillShown) {
  EnterActivity(kFrostDraw);
  EXPECT_TRUE(Global<Functions>().FuncUnLock(Function::FestivalActivity));
  run.Grant({{kSnowGlobe, 1}});
  OpenPageOf(kFrostDraw);
  engine::Press("OnClickPurchaseBtn");
  // Stops in the middle of the draw, while the click lock is held. The end of the event has to
  // fall into this state.
  run.Play(0.4);
  EXPECT_TRUE(ClickLock::Held());
  EXPECT_THROW(engine::Press("OnClickBackGround"), std::exception) << "covered during the draw";
  WaitForEndOf(kFrostDraw);
  // The prize is already won when the event ends, so its box must still open. Only after the box
  // is gone may the festival's screen close and the lock be released.
  run.Play(3);
  EXPECT_TRUE(IsOpen("UIOpenBox"));
  Utils::UI::DeleteUI("UIOpenBox");
  run.Play(2);
  EXPECT_FALSE(IsOpen(kFestival));
  EXPECT_FALSE(ClickLock::Held());
  EXPECT_FALSE(Global<Functions>().FuncUnLock(Function::FestivalActivity));
}

TEST_F(ActivityScreens, ADrawSurvivesALostAnswerAndAChangeOfTab) {
  EnterActivity(kFrostDraw);
  run.Grant({{kSnowGlobe, 2}});
  OpenPageOf(kFrostDraw);
  // The server has done the draw but its answer is lost once, so the client has to ask again. Of
  // two globes one must be left: a repeated request that counted as a new draw would leave none.
  run.link->lose_answers = 1;
  engine::Press("OnClickPurchaseBtn");
  ChooseTab(kFestival, Page::Shop);
  run.Play(30);
  EXPECT_TRUE(IsOpen("UIOpenBox"));
  EXPECT_EQ(Owned(kSnowGlobe), 1);
  EXPECT_FALSE(ClickLock::Held());
}

TEST_F(ActivityScreens, ADrawThatTheLineCutsOffIsCountedAfterTheReconnect) {
  EnterActivity(kHeroDraw);
  run.Grant({{kWishFeather, 2}});
  OpenPageOf(kHeroDraw);
  // So many that no answer arrives until the number is set back to 0. The line is cut in between,
  // so the draw can only be settled over a new connection.
  run.link->lose_answers = 1000;
  engine::Press("OnClickPurchaseBtn");
  run.Play(1.5);
  run.link->CloseLines();
  run.Play(15);
  run.link->lose_answers = 0;
  run.Play(60);
  // One feather is spent and the counter has moved by one: it stands at 79 after this draw, and at
  // 70 after ten draws in DrawsCountTowardsGuaranteesAndLightTheDot.
  EXPECT_EQ(Owned(kWishFeather), 1);
  EXPECT_THAT(run.Texts(kEvent), Contains(testing::ContainsRegex("Draws to Valka Starlance: .*79<")));
  EXPECT_FALSE(ClickLock::Held());
}

TEST_F(ActivityScreens, AnEventThatHasEndedSaysSoAndSellsNothing) {
  EnterActivity(kHeroDraw);
  OpenPageOf(kHeroDraw);
  WaitForEndOf(kHeroDraw);
  EXPECT_THAT(run.Texts(kEvent), testing::IsSupersetOf({"Valka's Wish", "The event is over."}));
  ChooseTab(kEvent, Page::GiftBag);
  // Press throws when there is no such button to press, which is how the test sees that nothing is
  // for sale.
  EXPECT_ANY_THROW(engine::Press("OnClickPurchaseBtn"));
  Tap(run, kEvent, "OnClickEnded");
  EXPECT_THAT(run.Texts("UITips"), Contains("The event is over."));
  EXPECT_FALSE(IsOpen(kEvent));
}

TEST_F(ActivityScreens, MidnightBringsTheNextDayAndTheFreePackWithoutALogin) {
  EnterActivity(kFrostSignIn);
  // Signs in through the data class, without the page. The reward must be closed before the packs
  // are opened.
  ASSERT_TRUE(engine::Finish(Global<ActivitySignIns>().RepReceiveActivitySignIn(kFrostSignIn, 110101), 0.1));
  run.Play(1);
  CloseAward(run);
  OpenPageOf(kFrostPacks);
  engine::Press("OnClickPurchaseBtn");
  run.Play(8);
  EXPECT_THAT(run.Texts(kFestival), Contains("1/1"));
  // With the day's sign-in and the free pack both taken, neither page has anything left to claim.
  // That makes the dot after midnight a sure sign of the new day.
  for (const Page page : {Page::SignIn, Page::GiftBag})
    EXPECT_FALSE(CheckRedDot(RedDotType::FestivalActivity, int32_t(page)));
  // A full day crosses exactly one midnight, whatever the time is now. The page stays open and
  // nobody logs in, so the running client has to renew the count and the dot by itself.
  WaitUntil(Utils::TimeHelp::CurTime() + Utils::TimeHelp::day);
  EXPECT_THAT(run.Texts(kFestival), Not(Contains("1/1")));
  EXPECT_TRUE(CheckRedDot(RedDotType::FestivalActivity, int32_t(Page::SignIn)));
}

TEST_F(ActivityScreens, EachSignInKeepsItsOwnDays) {
  EnterActivity(kFrostSignIn);  // the hero event's sign-in is on its second day, the fair's on its first
  OpenPageOf(kHeroSignIn);
  // Two days can be claimed, and the dot must stay lit until the second is taken. The fair's dot
  // must not go out with it.
  for (int day = 1; day <= 2; ++day) {
    EXPECT_TRUE(CheckRedDot(RedDotType::NewActivity, int32_t(Page::SignIn)));
    Tap(run, kEvent, "OnReceiveBtn");
    CloseAward(run);
  }
  EXPECT_FALSE(CheckRedDot(RedDotType::NewActivity, int32_t(Page::SignIn)));
  EXPECT_TRUE(CheckRedDot(RedDotType::FestivalActivity, int32_t(Page::SignIn)));
  // Four different refusals: a day already claimed, a day not reached yet, a row of another
  // activity, and an activity that isn't running.
  EXPECT_EQ(RefusalOf(SignIn(kHeroSignIn, 140101)), "AlreadyRecieved");
  EXPECT_EQ(RefusalOf(SignIn(kFrostSignIn, 110102)), "PreNotFinish");
  EXPECT_EQ(RefusalOf(SignIn(kFrostSignIn, 140101)), "BadInput");
  EXPECT_EQ(RefusalOf(SignIn(1201, 120101)), "OutDate");
}

TEST_F(ActivityScreens, TheNextRunStartsAnewAndNothingPaysInBetween) {
  const Call freePack{"rpc_gift_bag_buy", 110201}, bossTask{"rpc_get_task_award", 93604};
  const auto defeatBosses = [&] {
    // Counts ten defeated bosses on the server, enough for the task without a fight.
    run.Change([](auto& call) { localserver::CountTasks(call, proto::task::DefeatBossCount, 10); });
  };
  for (int fair = 1; fair <= 2; ++fair) {
    SCOPED_TRACE(fair);
    EnterActivity(kFrostPacks);
    // In the second round this also proves that nothing is carried over, neither the first fair's
    // progress nor the bosses that are counted after its end.
    EXPECT_EQ(RefusalOf(bossTask), "PreNotFinish");
    defeatBosses();
    EXPECT_TRUE(CheckRedDot(RedDotType::FestivalActivity, int32_t(Page::Task)));
    // Each claim is made twice in a row: the first must be accepted, the second refused. In the
    // second round the first must be accepted again, so old claims may not block a new fair.
    for (const Call& claim : {freePack, bossTask, SignIn(kFrostSignIn, 110101)}) {
      EXPECT_EQ(RefusalOf(claim), "") << claim.id;
      EXPECT_NE(RefusalOf(claim), "") << claim.id;
    }
    WaitForEndOf(kFrostTasks);
    // The goal is reached once more after the end, so the task is refused for its date and not for
    // lack of progress.
    defeatBosses();
    EXPECT_EQ(RefusalOf(freePack), "OutDate");
    EXPECT_EQ(RefusalOf({"rpc_level_start", 8001}), "OutDate");
    EXPECT_EQ(RefusalOf(bossTask), "OutDate");
  }
}

TEST_F(ActivityScreens, AWeeklyPackReturnsOnMondayForCellAndServerAlike) {
  constexpr int32_t kHeroPacks = 1402;
  const auto buyWeeklyPack = [&] {
    // Finds the pack by its price and presses the object that holds the label, since the label is
    // not the button. Only the first match is pressed, and without a match nothing happens.
    for (auto* label : Utils::UI::FindUI(kEvent)->object().AllBelow<engine::Label>(false))
      if (label->text == "$4.99") return engine::Press(*label->object().parent());
  };
  EnterActivity(kHeroPacks);  // a Monday
  const int64_t monday = Global<Activities>().Listed(kHeroPacks).begin + 7 * Utils::TimeHelp::day;
  // Ten minutes before the week changes, so that the purchases below still belong to the first
  // week.
  WaitUntil(monday - 600);
  OpenPageOf(kHeroPacks);
  for (int press = 1; press <= 3; ++press) {
    buyWeeklyPack();
    run.Play(1);
    // The third press goes beyond the limit of two, so there is no payment to confirm. The pack
    // gives 7 feathers: 14 after two purchases, and 21 after the one in the new week.
    if (press == 3) break;
    engine::Press("OnClickTestBuy");
    run.Play(2);
    CloseAward(run);
  }
  EXPECT_THAT(run.Texts(kEvent), Contains("2/2"));
  EXPECT_EQ(Owned(kWishFeather), 14);

  WaitUntil(monday);
  // Leaves the tab and returns to it, so that the count is read from a freshly shown page.
  ChooseTab(kEvent, Page::Task);
  ChooseTab(kEvent, Page::GiftBag);
  EXPECT_THAT(run.Texts(kEvent), Contains("0/2"));
  buyWeeklyPack();
  run.Play(1);
  engine::Press("OnClickTestBuy");
  run.Play(2);
  EXPECT_EQ(Owned(kWishFeather), 21);
}

TEST_F(ActivityScreens, DrawsCountTowardsGuaranteesAndLightTheDot) {
  constexpr int32_t kValka = 501026;
  const auto lit = [] { return CheckRedDot(RedDotType::NewActivity, int32_t(Page::Gacha)); };
  EnterActivity(kHeroDraw);
  run.Grant({{kWishFeather, 10}});
  // Feathers for ten draws don't light the dot. At the end it is lit with no feathers left, so it
  // is the draws made that light it.
  EXPECT_FALSE(lit());
  OpenPageOf(kHeroDraw);
  for (auto* button : Utils::UI::FindUI(kEvent)->object().AllBelow<ShopCostBtn>(false))
    if (button->multip == 10) engine::Press(button->object());
  run.Play(4);
  Utils::UI::DeleteUI("UIOpenBox");
  run.Play(1);
  EXPECT_THAT(run.Texts(kEvent), Contains(testing::ContainsRegex("legendary prize: .*20<")));
  EXPECT_THAT(run.Texts(kEvent), Contains(testing::ContainsRegex("Draws to Valka Starlance: .*70<")));
  // Once the hero is owned, the guarantee turns to her keepsake. Its count stays at 70: a change
  // of prize must not lose the draws already made.
  run.Grant({{kValka, 1}});
  EXPECT_THAT(run.Texts(kEvent), Contains(testing::ContainsRegex("Draws to Valka's keepsake ×20: .*70<")));
  EXPECT_EQ(Owned(kWishFeather), 0);
  EXPECT_TRUE(lit());
  Tap(run, kEvent, "CheckBtn");
  EXPECT_THAT(run.Texts("UIProbabilityPreview"), testing::IsSupersetOf({"×20", "1.0%"}));
}

TEST_F(ActivityScreens, TheDungeonHasTwoTriesADay) {
  EnterActivity(kFrostDungeon);
  const auto level =
      Utils::Table::Load<DRLevel>(Utils::Game::GetLevelSpecialTime(LevelType::Christmas)->LevelID);
  proto::user::ArgLevelSettle victory;
  victory.set_level_now(level->Id);
  victory.set_victory(true);
  // Each try is a start followed by a reported victory. Both wins pay the reward for joining and
  // the first box, hence the factor of two below.
  for (int fight = 1; fight <= 2; ++fight) {
    ASSERT_TRUE(engine::Finish(Global<Levels>().RpcLevelStart(level->Id), 0.1));
    engine::Finish(Global<DailyLevels>().RpcDayActivityDone(LevelType::Christmas, victory), 0.1);
  }
  EXPECT_EQ(Owned(210009), 2 * (level->JoinReward.Get(210009) + level->ChallengeRewardBox1.Get(210009)));
  Utils::UI::CloseAll();
  OpenPageOf(kFrostDungeon);
  EXPECT_THAT(run.Texts(kFestival), Contains("Tries left: 0"));
  // With no tries left the button must not lead into a fight, so the festival stays open. The
  // server is then asked directly, because it has to keep the limit by itself.
  Tap(run, kFestival, "OnClickEnter");
  EXPECT_TRUE(IsOpen(kFestival));
  EXPECT_EQ(RefusalOf({"rpc_level_start", level->Id}), "TimesMaxLimit");
}

}  // namespace
