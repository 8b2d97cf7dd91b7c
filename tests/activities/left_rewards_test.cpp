// Rewards that a player has reached in an event, and not claimed before it ended, come by mail, once.
#include "activities/activity_run.h"
#include "activity.pb.h"
#include "data/levels/level_rules.h"
#include "data/offers/gift_packs.h"
#include "data/offers/purchases.h"
#include "data/offers/recharge_rewards.h"
#include "data/shop/shop.h"
#include "data/social/mailbox.h"
#include "localserver/tasks.h"
#include "shop.pb.h"
#include "tables/activity_shop_tables.h"
#include "tables/draw_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/hero_tables.h"
#include "tables/recharge_tables.h"
#include "tables/ruins_mode_tables.h"
#include "tables/shop_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "user.pb.h"

namespace {

using localserver::CallContext;
using Utils::Table::Load;

constexpr int32_t kEventHero = 501026, kTraining = 1413, kCardBoard = 1104, kContract = 93530;

// With a thousand votes anybody wins.
int32_t VotedHero() { return Load<DRActivityVote>(120903)->RoleId.front(); }

// One way to earn a reward without claiming it. The function reach writes the progress straight
// into the player's record on the server, and reward looks up what is due. Both are functions
// because the tables can't be read yet when kLeft is set up, and because some rewards depend on
// the day on which they are asked for.
struct Left {
  const char* name;
  int32_t activity;
  void (*reach)(CallContext&);
  IntMap (*reward)();
  int32_t days = 0;  // until it ends; 0: with the activity
};

const Left kLeft[] = {
    {"has bought the seven-day contract", 1101,
     [](CallContext& call) {
       // Offers the product to each group that can sell, until one accepts it. That delivers the
       // contract without a payment.
       for (auto* group : localserver::Groups())
         if (group->sell && group->sell(call, *Load<DRShop>(kContract))) return;
     },
     [] { return Load<DRActivitySignIn>(350101)->Award; }, 15},
    {"signs in", 1101, [](CallContext&) {}, [] { return Load<DRActivitySignIn>(110101)->Award; }},
    {"turns the lucky wheel", 2901,
     [](CallContext& call) {
       call.player.Change<proto::activity::LuckyDrawInfo>().mutable_baseinfo()->set_draw_value(5);
     },
     [] { return Load<DRLuckyDrawReward>(1)->Award; }},
    {"climbs to the dragon", 3201,
     [](CallContext& call) {
       call.player.Change<proto::activity::DragonTreasureInfo>().mutable_taskinfo()->set_progress(3);
     },
     [] { return Load<DRDragonTreasureTask>(1)->Award; }},
    {"turns cards", kCardBoard,
     [](CallContext& call) {
       // Three turned cards are simply written down as a total, and the reward for them is 2000
       // gold.
       auto& boards = *call.player.Change<proto::activity::ActivityCardDatas>().mutable_data();
       boards[kCardBoard].set_total_times(3);
     },
     [] { return IntMap{{Const::GoldID, 2000}}; }},
    {"trains the event's hero", kTraining,
     [](CallContext& call) { localserver::Grant(call, {{kEventHero, 1}}, "Test"); },
     [] { return Load<DRRoleCultivate>(141301)->Reward; }},
    {"votes for the winner", 1209,
     [](CallContext& call) {
       // The path leads from activity through round to hero. A thousand votes are cast for the
       // winner, and each earns the prize, so reward multiplies it by 1000.
       auto& votes = *call.player.Change<proto::activity::ActivityVoteDatas>().mutable_data();
       (*(*votes[1209].mutable_round_datas())[120903].mutable_vote_info())[VotedHero()] = 1000;
     },
     [] { return localserver::Times(Load<DRActivityVote>(120903)->WinningPrize, 1000); }},
    {"finishes a task", 1407,
     [](CallContext& call) { localserver::CountTasks(call, proto::task::DefeatMonsterCount, 1000); },
     [] { return Load<DRTask>(93618)->Award; }},
    {"draws", 1412,
     [](CallContext& call) {
       // Sets the count in the pools that the player's record already holds, and adds none that
       // are missing.
       for (auto& [id, pool] :
            *call.player.Change<proto::shop::ShopInfo>().mutable_activity_gacha()->mutable_gachas())
         pool.set_total_count(10);
     },
     [] { return Load<DRGachaTimesReward>(140601)->Reward; }},
    {"pays in the resident activity", 1101,
     [](CallContext& call) { call.player.Change<proto::user::ActivityRechargeAward>().set_recharge(1); },
     [] { return Load<DRActivityRecharge>(101)->Award; }, 28},
    {"wins the daily challenge", 1101,
     [](CallContext& call) {
       auto& types = *call.player.Change<proto::user::DailyInfo>().mutable_type_infos();
       auto& best = *types[int32_t(LevelType::DailyChallenge)].mutable_challenge_data();
       // Far above what a goal can ask for, so the third box is reached whichever of the four
       // results the day's level measures.
       constexpr int32_t kEverything = 1'000'000;
       best.set_level_turn(kEverything);
       best.set_level_kill(kEverything);
       best.set_level_rate(kEverything);
       best.set_level_last(kEverything);
     },
     [] {
       // The test calls reward after waiting one day, so the day that was played is yesterday.
       // Today's level may be another one with another box.
       const int32_t played = Utils::TimeHelp::Today() - 1;
       const auto offered = Utils::Game::OfferedVariant(LevelType::DailyChallenge, kAllOpen, played);
       return Load<DRLevel>(offered->LevelID)->ChallengeRewardBox3;
     },
     1},
    {"explores the ruins", 1101,
     [](CallContext& call) {
       call.player.Change<proto::user::RuinsInfo>().mutable_season()->set_point_max(100'000);
     },
     [] { return Utils::Table::LoadAll<DRExploreTask>().front().Award; }, 15},
};

TEST_F(ActivityScreens, WhatWasReachedInAnEndedEventComesByMail) {
  for (const Left& left : kLeft) {
    EnterActivity(left.activity);
    // Empties the mailbox first, so that mail from an earlier row can't pass for this row's
    // reward. Awards are received before the mails are deleted.
    Await(Global<Mailbox>().RpcReceiveEmaikAwardAll());
    Await(Global<Mailbox>().RpcDeleteEmail());
    run.Change(left.reach);
    if (left.days > 0)
      WaitUntil(Utils::TimeHelp::CurTime() + left.days * Utils::TimeHelp::day);
    else
      WaitForEndOf(left.activity);
    LogInAgain();
    const IntMap mailed = MailedAfterEvents();
    // At least this much, not exactly: other events may have ended in the same time and added to
    // the mail.
    for (const auto& [id, count] : left.reward())
      EXPECT_GE(mailed.Get(id), count) << "item " << id << " for a player who " << left.name;
    // A second login must not send anything again, so here the whole content has to be equal.
    LogInAgain();
    EXPECT_EQ(MailedAfterEvents(), mailed) << left.name;
  }
}

TEST_F(ActivityScreens, AnEventThatAnUpdateCutsShortMailsWhatWasReached) {
  for (const Left& left : kLeft) {
    // These rows wait for a number of days instead of the activity's end, so moving that end would
    // not test them.
    if (left.days > 0) continue;
    EnterActivity(left.activity);
    WaitUntil(Global<Activities>().Listed(left.activity).end - Utils::TimeHelp::day);
    Await(Global<Mailbox>().RpcReceiveEmaikAwardAll());
    Await(Global<Mailbox>().RpcDeleteEmail());
    run.Change(left.reach);
    // Now it has ended on its first day.
    for (const DRActivityList& each : Utils::Table::LoadAll<DRActivityList>())
      const_cast<DRActivityList&>(each).EndTime = each.OpenTime + Utils::TimeHelp::day;
    NextDay();
    const IntMap mailed = MailedAfterEvents();
    for (const auto& [id, count] : left.reward())
      EXPECT_GE(mailed.Get(id), count) << "item " << id << " for a player who " << left.name;
    // Loads the true dates again. Without this the next row would look for its activity in the
    // shortened calendar, so a failure here stops the test.
    ASSERT_TRUE(LoadTable("ActivityList"));
  }
}

TEST_F(ActivityScreens, WhatIsReachedAfterTheEndIsNotPaid) {
  EnterActivity(kTraining);
  WaitForEndOf(kTraining);
  // The same step that earns the reward in kLeft, but taken too late.
  run.Grant({{kEventHero, 1}});
  NextDay();
  run.Change([](CallContext& call) {
    const auto& claims = call.player.Get<proto::activity::ActivityRoleCultivateDatas>().data();
    // No entry for the activity and an entry without rewards both mean that nothing was paid.
    EXPECT_TRUE(!claims.contains(kTraining) || claims.at(kTraining).reward().empty());
  });
}

TEST_F(ActivityScreens, APaymentCountsForTheDayOfItsOrder) {
  constexpr int32_t kStreakStep = 11, kTotalRecharge = 3101, kRechargeStep = 310101;
  const DRGiftBag& daily = *Load<DRGiftBag>(2);
  // Orders 20 seconds before the given midnight and pays 20 seconds after it. The purchase stays
  // pending in between and is awaited only once the payment is confirmed.
  const auto buy_over = [&](int64_t midnight) {
    WaitUntil(midnight - 20);
    auto buying = Global<Purchases>().Buy(*Load<DRShop>(daily.Price));
    run.Play(1);
    WaitUntil(midnight + 20);
    engine::Press("OnClickTestBuy");
    EXPECT_TRUE(Await(std::move(buying)));
    // The purchase was charged to the day of the order, so the new day's allowance is still full.
    EXPECT_EQ(Global<GiftPacks>().Left(daily), daily.Num) << "he can buy today's, too";
  };
  LogInAgain();  // begins the streak
  buy_over(Utils::TimeHelp::GetAfterDawnTime());
  EXPECT_TRUE(Await(Global<RechargeRewards>().RpcCoiledRecharge(kStreakStep))) << "yesterday's";

  EnterActivity(kTotalRecharge);
  Await(Global<Mailbox>().RpcReceiveEmaikAwardAll());
  Await(Global<Mailbox>().RpcDeleteEmail());
  // The same crossing at the end of an event: the payment arrives when it is over, yet must count
  // towards its total. The reward can then only come by mail.
  buy_over(Global<Activities>().Listed(kTotalRecharge).end);
  const IntMap mailed = MailedAfterEvents();
  for (const auto& [id, count] : Load<DRTotalRecharge>(kRechargeStep)->Award)
    EXPECT_GE(mailed.Get(id), count) << id;
}

TEST_F(ActivityScreens, AnEventsOfferThatIsOrderedInTimeIsDeliveredAfterItsEnd) {
  constexpr int32_t kHeroEvent = 1415, kPass = 93552, kSmallPack = 93619;
  constexpr int32_t kWishFeather = 293600, kLetter = 210005;
  EnterActivity(kHeroEvent);
  // Like buy_over above, but what is bought belongs to the event itself, which is gone when the
  // payment is confirmed.
  const auto buy_over_the_end = [&](int32_t shop) {
    WaitUntil(Global<Activities>().Listed(kHeroEvent).end - 20);
    auto buying = Global<Purchases>().Buy(*Load<DRShop>(shop));
    WaitForEndOf(kHeroEvent);
    engine::Press("OnClickTestBuy");
    EXPECT_TRUE(Await(std::move(buying)));
  };
  // The pack's content goes straight to the player, while the pass below gives its reward by
  // steps, and the first of these has to come by mail.
  buy_over_the_end(kSmallPack);
  EXPECT_EQ(Owned(kWishFeather), 1);
  EnterActivity(kHeroEvent);
  buy_over_the_end(kPass);
  EXPECT_GT(MailedAfterEvents().Get(kLetter), 0) << "the pass's first step";
}

TEST_F(PlayerScreens, ANewcomerHasLeftNothingInEventsThatHeCannotEnter) {
  for (int days = 0; days < 30; ++days) {
    // A day goes by and the player logs in, thirty times over, so events begin and end while he is
    // too new to enter them.
    run.app.PassBy(double(Utils::TimeHelp::day));
    run.Login();
  }
  EXPECT_EQ(engine::WriteRecord(MailedAfterEvents()), "{}");
}

}  // namespace
