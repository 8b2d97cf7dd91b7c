/*
 * Sends the guild's calls through the client's data classes to the embedded server and checks the
 * records that come back. Do finishes a call and plays on for a second, so that loads and pushes
 * which follow from it have arrived before a test looks. RefusalOf sends a bare request instead
 * and yields the server's reason. Where a test needs a state that play would reach slowly, it
 * edits the server's records with run.Change, moves the clock, or replaces the server behind the
 * link.
 */
#include "app/player_steps.h"
#include "data/equipment/gems.h"
#include "data/guild/guild.h"
#include "data/guild/guild_market.h"
#include "data/guild/guild_raid.h"
#include "data/guild/guild_square.h"
#include "data/guild/guild_tasks.h"
#include "guild.pb.h"
#include "localserver/tasks.h"
#include "tables/guild_tables.h"
#include "tables/hero_tables.h"
#include "ui/screens/equipment/equip_slot_item.h"
#include "util/contains.h"
#include "util/time_help.h"

namespace {

// This guild takes a player at once, the one below asks for an application first. The tests depend
// on that difference.
constexpr const char* kOpenGuild = "100101";
constexpr const char* kClosedGuild = "100103";
constexpr const char* kContribute = "93802";  // a row of Task

// The references are bound after the base class has been built, hence after whatever PlayerScreens
// sets up. They name the client's own objects, so a test sees a new record through them as soon as
// it arrives.
struct GuildCalls : PlayerScreens {
  Guild& guild = Global<Guild>();
  GuildMarket& market = Global<GuildMarket>();
  GuildTasks& tasks = Global<GuildTasks>();
  GuildRaid& raid = Global<GuildRaid>();

  template <class T>
  T Do(Task<T> task) {
    T result = engine::Finish(std::move(task), 0.1);
    run.Play(1);
    return result;
  }
  // Applying makes him a member, but the guild's record is read with a call of its own, so both
  // are needed before a test may look at GuildInfo. The diamonds pay for what the tests buy later.
  void Join() {
    run.Grant({{Const::DiamondID, 1000}});
    ASSERT_EQ(Do(guild.RpcGuildApplyJoin(kOpenGuild)), Const::JoinGuildResult::Joined);
    ASSERT_TRUE(Do(guild.RpcGuildInfo()));
  }
  // A step of exactly one day crosses one daily change, whatever the hour at which the test began.
  // The five seconds afterwards give the client time to notice the new day and read its records
  // again.
  void PassADay() {
    run.app.Step(86'400);
    run.Play(5);
  }
  // Reports a boss fight without playing it. The start must come first, as it opens the fight that
  // the settlement then closes with the given damage.
  void FightTheBoss(int64_t damage) {
    ASSERT_TRUE(Do(raid.RpcGuildBossStart()));
    proto::user::ArgLevelSettle result;
    result.set_level_now(raid.Boss()->LevelID);
    result.set_damage(damage);
    ASSERT_TRUE(Do(Global<Levels>().RpcLevelSettle(result)));
  }
  // The language travels with the mail request, and the server remembers it. The guild's record is
  // read afterwards, because the texts the client already holds stay in the old language.
  void ChangeLanguage() {
    Await(AskText({"rpc_get_mail_info", TextMap{{"version", "0"}, {"lang", "1"}}}));
    ASSERT_TRUE(Do(guild.RpcGuildInfo()));
  }
};

TEST_F(GuildCalls, AnApplicantIsAdmittedOvernightAndGetsAllRecords) {
  EXPECT_EQ(Do(guild.RpcGuildApplyJoin(kClosedGuild)), Const::JoinGuildResult::AppliedFor);
  // An application is not yet a membership, so the guild's shop refuses him until the next day.
  EXPECT_EQ(RefusalOf({"rpc_guild_shop"}), "NoGuild");
  PassADay();
  EXPECT_EQ(guild.GuildInfo->id(), kClosedGuild);
  // The test asks for none of these records itself. They have to follow from the admission that
  // the client learns of overnight.
  EXPECT_TRUE(market.AuctionIsOpen());
  EXPECT_TRUE(market.GuildShopInfo_New->has_exchange());
  EXPECT_EQ(raid.FightsLeft(), 2);
}

// The second chest is asked for at a time before the first one was taken. The server's function is
// called directly with a context that differs in its time alone, so the clock of the run stays as
// it is.
TEST_F(GuildCalls, AClockThatIsSetBackDelaysNoChest) {
  constexpr int32_t kLevelWithTwoChests = 3;
  Join();
  ASSERT_TRUE(Do(Global<GuildSquare>().RpcGuildRecvChest()));
  run.Change([](localserver::CallContext& call) {
    call.player.Change<proto::guild::GuildInfo>().set_level(kLevelWithTwoChests);
    localserver::CallContext setBack{call.player, call.user, call.payload, call.now - 3600, call.random};
    EXPECT_EQ(localserver::Answer("rpc_guild_recv_chest", setBack), "{}");
  });
}

TEST_F(GuildCalls, TheGuildSpeaksThePlayersLanguageAndShowsTheGemsThatCount) {
  Join();
  // A copy, since the record itself is replaced when the guild is read again.
  const proto::guild::GuildInfo before = *guild.GuildInfo;
  ChangeLanguage();
  EXPECT_NE(guild.GuildInfo->notice(), before.notice());
  EXPECT_NE(guild.GuildInfo->name(), before.name());
  EXPECT_NE(guild.GuildInfo->leader_name(), before.leader_name());

  constexpr int32_t kHelmetGem = 247011;
  run.Grant({{kHelmetGem, 1}});
  ASSERT_TRUE(Do(Global<Gems>().rpc_gems_use(2, kHelmetGem, 0, false)));
  Global<Gems>().SetActiveSet(1);
  run.Play(1);
  // The card is asked for after the gem set was switched and a second was played, so that the
  // server knows of the switch.
  const auto card = Do(guild.RpcGuildUserDetail(guild.GuildSelfMemberInfo()->id()));
  EXPECT_EQ(MemberSockets(*card, 1)[0], kHelmetGem);
}

TEST_F(GuildCalls, AFounderAdmitsRemovesAndHandsOver) {
  run.Grant({{Const::DiamondID, 300}});
  ASSERT_TRUE(Do(guild.RpcGuildCreate("Ladles", {1, 101}, {Const::GuildApplyType::ApplyFor, "Hi", "Soup"})));
  ASSERT_EQ(guild.GuildApplyListData->list_size(), 2);
  // Ids and name are copied out first, because accepting the applicants empties the list they come
  // from.
  const StringList ids{guild.GuildApplyListData->list(0).id(), guild.GuildApplyListData->list(1).id()};
  const std::string removed = guild.GuildApplyListData->list(0).name();
  EXPECT_EQ(Do(guild.RpcGuildAcceptApply(ids, true))->succ_ids_size(), 2);
  EXPECT_TRUE(Do(guild.RpcGuildKickMember(ids[0])));
  // As long as another member remains, a leader cannot leave. After the handover below, the same
  // wish is granted.
  EXPECT_EQ(RefusalOf({"rpc_guild_leave"}), "NotAllowed");
  ChangeLanguage();
  // A name that a player has chosen must survive the change of language, unlike the names of the
  // server's own guilds.
  EXPECT_EQ(guild.GuildInfo->name(), "Ladles");
  EXPECT_NE(guild.GuildInfo->notesinfo(0).member_name(), removed);
  EXPECT_TRUE(Do(guild.RpcGuildChangeLeader(ids[1])));
  // After the handover he is an ordinary member, so these calls are refused for his rank. One
  // payload serves them all, although it does not fit each of them.
  for (const char* call : {"rpc_guild_kick_member", "rpc_guild_change_leader", "rpc_guild_rename",
                           "rpc_guild_apply_list", "rpc_guild_accept_apply", "rpc_guild_modify_settings"})
    EXPECT_EQ(RefusalOf({call, ids[1]}), "NotAllowed") << call;
  EXPECT_TRUE(Do(guild.RpcGuildGuildLeave()));
  EXPECT_FALSE(market.AuctionIsOpen());
}

TEST_F(GuildCalls, ADaysRoundPaysOnceAndBeginsAgainTomorrow) {
  Join();
  EXPECT_TRUE(Do(guild.RpcGuildContribute(false)));
  EXPECT_TRUE(Do(market.RpcGuildAuctionCut()));
  // The balance is read after the cut, so that the difference is the purchase alone.
  const int64_t diamonds = Owned(Const::DiamondID);
  EXPECT_TRUE(Do(market.RpcGuildAuctionBuy()));
  EXPECT_EQ(Owned(Const::DiamondID), diamonds - market.GuildAuctionData->cut_price());
  EXPECT_EQ(tasks.GuildTaskHallData->tasks().at(kContribute).state(), proto::task::TaskFinished);
  // The tasks are claimed before the chests, since the chests open with what the tasks have
  // earned.
  EXPECT_TRUE(Do(tasks.RpcGuildTaskAllReceive(GuildTasks::kAllFinished)));
  EXPECT_TRUE(Do(tasks.RpcGuildTaskHallChestAllReceive()));
  EXPECT_TRUE(Do(market.RpcGuildShopBuy(1)));
  EXPECT_TRUE(Do(Global<GuildSquare>().RpcGuildRecvChest()));
  EXPECT_TRUE(Do(Global<GuildSquare>().RpcGuildSendFlower("880001")));
  // Each of these was granted once above and must be refused now, for whatever reason. The
  // purchase in the shop is not among them, because those goods may be bought more than once a
  // day.
  for (const Call& again : std::vector<Call>{{"rpc_guild_auction_cut"},
                                             {"rpc_guild_auction_buy"},
                                             {"rpc_guild_chest_all_receive"},
                                             {"rpc_guild_recv_chest"},
                                             {"rpc_guild_send_flower", "880001"}})
    EXPECT_NE(RefusalOf(again), "") << again.id;
  PassADay();
  EXPECT_EQ(market.GetGoodsBuyCnt(1), 0);
  EXPECT_EQ(market.GuildAuctionData->cut_cnt(), 0);
  EXPECT_EQ(RefusalOf({"rpc_guild_auction_buy"}), "OutDate") << "pressed for yesterday's lot";
  EXPECT_EQ(guild.GuildInfo->contributeinfo().total_cnt(), 0);
}

TEST_F(GuildCalls, WhatWasPushedWhileTheLineWasDownIsReadAgain) {
  Join();
  // The line has to be deaf before it is closed, or the client could open a new one at once.
  // Requests are still answered meanwhile; just the pushes are missing.
  run.link->deaf = true;
  run.link->CloseLines();
  run.Change([](auto& call) { localserver::CountTasks(call, proto::task::GuildContributeCnt, 1); });
  EXPECT_FALSE(tasks.GuildTaskHallData->tasks().contains(kContribute));
  run.link->deaf = false;
  // Ten seconds are enough for the client to open a line again and to read what it missed. The
  // test makes no call of its own.
  run.Play(10);
  EXPECT_TRUE(tasks.GuildTaskHallData->tasks().contains(kContribute));
}

TEST_F(GuildCalls, AnOfferHoldsItsShardsUntilAMemberTakesIt) {
  Join();
  // The amount depends on the hero's rank and is the same on both sides of the offer.
  const int32_t lot = GetRoleRankExchangeAmount(*Utils::Table::Load<DRRole>(501002));
  run.Grant({{501002, 1}, {501004, 1}, {226004, lot}});
  const int64_t wanted = Owned(226002), offered = Owned(226004);
  ASSERT_TRUE(Do(market.RpcGuildShopSendExchangeGoods({{226004, lot}}, {226002, lot})));
  // The shards leave his pocket with the offer, not with the exchange, so he cannot spend them
  // twice.
  EXPECT_EQ(Owned(226004), offered - lot);
  PassADay();
  EXPECT_EQ(Owned(226002), wanted + lot);
  EXPECT_FALSE(market.Board().send_exchange_success()) << "it was taken yesterday";

  run.Grant({{226004, lot}});
  ASSERT_TRUE(Do(market.RpcGuildShopSendExchangeGoods({{226004, lot}}, {226002, lot})));
  // The second offer is taken on the same day. After an hour he plays on without a call, and the
  // news has to reach him by itself; this time the success is still shown, as no new day has wiped
  // it.
  run.app.PassBy(3600);
  run.Play(130);
  EXPECT_EQ(Owned(226002), wanted + 2 * lot) << "he hears of it without asking";
  EXPECT_TRUE(market.Board().send_exchange_success());
  EXPECT_FALSE(market.Board().exchanges().contains(guild.GuildSelfMemberInfo()->id()));
}

TEST_F(GuildCalls, RemovedMembersTakeTheirOffersAlongButNotTheirDamageOrCuts) {
  run.Grant({{Const::DiamondID, 300}});
  ASSERT_TRUE(Do(guild.RpcGuildCreate("Ladles", {1, 101}, {Const::GuildApplyType::Free, "Hi", "Soup"})));
  // Members join and post offers over the days, so the test waits up to three days for the first
  // one.
  for (int days = 0; days < 3 && market.Board().exchanges().empty(); ++days) PassADay();
  ASSERT_FALSE(market.Board().exchanges().empty());
  // The id is copied, as the entry in the map disappears with the member.
  const std::string poster = market.Board().exchanges().begin()->first;
  const int64_t damage = raid.GuildBossData_New->guild_total_dmg();
  const int32_t price = market.GuildAuctionData->cut_price();
  ASSERT_TRUE(Do(guild.RpcGuildKickMember(poster)));
  ASSERT_TRUE(Do(guild.RpcGuildInfo()));
  EXPECT_FALSE(market.Board().exchanges().contains(poster));
  ASSERT_TRUE(Do(raid.RpcGuildBossInfo()));
  EXPECT_EQ(raid.GuildBossData_New->guild_total_dmg(), damage);
  EXPECT_EQ(market.GuildAuctionData->cut_price(), price);
  // Six days stay below the week for which a removed member keeps away.
  for (int days = 0; days < 6; ++days) PassADay();
  EXPECT_FALSE(Contains(guild.GuildInfo->members(), poster, &proto::guild::GuildMemberInfo::id))
      << "he is offended for a week";
}

TEST_F(GuildCalls, WhoJoinsInTheEveningBringsNoneOfHisDayAlong) {
  run.Grant({{Const::DiamondID, 300}});
  // Eleven hours later the others have fought and haggled for most of the day. A guild founded
  // then gets members at once, but what they did before they joined must not count for it.
  run.app.PassBy(11 * 3600);
  run.Play(1);
  ASSERT_TRUE(Do(guild.RpcGuildCreate("Ladles", {1, 101}, {Const::GuildApplyType::Free, "Hi", "Soup"})));
  ASSERT_GT(guild.GuildInfo->members_size(), 1);
  ASSERT_TRUE(Do(raid.RpcGuildBossInfo()));
  EXPECT_EQ(raid.GuildBossData_New->guild_total_dmg(), 0);
  EXPECT_EQ(market.GuildAuctionData->cut_total(), 0);
}

TEST_F(GuildCalls, TheOthersAlwaysLeaveThePlayerSomethingToHaggleFor) {
  std::string lots = engine::ReadFile(engine::ContentPath("Index/Tables/GuildAuction.txt")).value();
  // Both texts have nine characters, so the rest of the table does not shift. A replaced range no
  // longer matches, which lets the search start again at the same place and still come to an end.
  for (size_t at = 0; (at = lots.find("0.04;0.09", at)) != lots.npos;) lots.replace(at, 9, "0.50;0.50");
  ASSERT_TRUE(LoadTable("GuildAuction", lots));  // two such cuts would reach the lowest price
  Join();
  run.app.PassBy(11 * 3600);
  ASSERT_TRUE(Do(market.RpcGuildAuctionInfo()));
  const int32_t price = market.GuildAuctionData->cut_price();
  ASSERT_TRUE(Do(market.RpcGuildAuctionCut()));
  const auto lot = Utils::Table::Load<DRGuildAuction>(market.GuildAuctionData->table_id());
  EXPECT_LT(market.GuildAuctionData->cut_price(), price);
  // The others could have gone down to the lowest price by now, yet the player's cut still lowers
  // it, and his is the one that ends there.
  EXPECT_EQ(market.GuildAuctionData->cut_price(), lot->LowestPrice);
}

TEST_F(GuildCalls, ALoadedBossIsComparedWithTheTargets) {
  Join();
  // Without an inner link the test link answers from serve. It gives this one answer to whatever
  // is asked, so Await is used instead of Do, which would play on for a second, and the real
  // server returns right after.
  const auto server = std::exchange(run.link->inner, nullptr);
  run.link->serve = [](auto&) {
    return gameserver::Reply{gameserver::Reply::Done, R"({"boss_id":1,"guild_total_dmg":50000000,
        "task":{"101":{"id":101,"state":"un_complete"}}})"};
  };
  Await(raid.RpcGuildBossInfo());
  run.link->inner = server;
  // The answer calls the task unfinished although the damage is high, so the client has to compare
  // the damage with the targets itself.
  EXPECT_TRUE(raid.HasClaimableReward(BossRewardType::Guild));
}

TEST_F(GuildCalls, WhatWasEarnedFollowsWhoeverLeaves) {
  Join();
  const auto& first = *Utils::Table::Load<DRGuildBossReward>(1);
  // Reaches the first target exactly and leaves the reward unclaimed. It must then come by mail
  // once he has left.
  FightTheBoss(first.Target);
  const int64_t coins = Owned(Const::GuildCoinID);
  EXPECT_TRUE(Do(guild.RpcGuildGuildLeave()));
  EXPECT_EQ(RefusalOf({"rpc_get_mail_award", R"({"id":"0","lang":"1"})"}), "");
  run.Play(1);
  EXPECT_GT(Owned(Const::GuildCoinID) - coins, first.Reward.Get(Const::GuildCoinID))
      << "the day's tasks pay, too";
}

TEST_F(GuildCalls, AGuildKeepsTheLevelThatItHadWhenThePlayerLeft) {
  Join();
  // The keyword template is needed because the type of call is deduced; without it the compiler
  // would read the bracket after Change as a comparison.
  run.Change([](auto& call) { call.player.template Change<proto::guild::GuildInfo>().set_level(6); });
  ASSERT_TRUE(Do(guild.RpcGuildGuildLeave()));
  ASSERT_TRUE(Do(guild.RpcGuildSearch(kOpenGuild, false)));
  EXPECT_EQ(guild.AllGuilds->list(0).level(), 6);
  Join();
  EXPECT_EQ(guild.GuildInfo->level(), 6);
}

TEST_F(GuildCalls, BossDamageIsSweptAndRewarded) {
  Join();
  EXPECT_EQ(RefusalOf({"rpc_guild_boss_sweep"}), "PreNotFinish") << "he has not fought yet";
  // Half the target is not enough for a reward. The sweep repeats the same damage, so the two
  // halves reach the target, and both fights of the day are used up.
  FightTheBoss(Utils::Table::Load<DRGuildBossReward>(1)->Target / 2);
  EXPECT_FALSE(raid.HasClaimableReward(BossRewardType::Self));
  EXPECT_TRUE(Do(raid.RpcGuildBossSweep()));
  EXPECT_TRUE(raid.HasClaimableReward(BossRewardType::Self));
  EXPECT_TRUE(Do(raid.RpcGuildBossDamageReward(1)));
  EXPECT_EQ(RefusalOf({"rpc_guild_boss_start"}), "TimesMaxLimit");

  const auto boosts = FromJson<proto::guild::GuildBossAdditionData>(R"({"cnt":30,"duration":100})");
  // Thirty boosts at 0.1 each would give 3.0, but the bonus stops at 0.5. They count at time 99
  // and no longer at 100, so the end itself is excluded.
  EXPECT_FLOAT_EQ(GuildBossBonus(*raid.Boss(), boosts, 99), 0.5f);
  EXPECT_EQ(GuildBossBonus(*raid.Boss(), boosts, 100), 0);
}

TEST_F(GuildCalls, BossDamageAddsUpUntilMonday) {
  Join();
  const auto& first = *Utils::Table::Load<DRGuildBossReward>(1);
  FightTheBoss(first.Target / 2);
  // Read before the day passes, so that the growth overnight can be seen. It comes from the other
  // members, as the player himself does not fight in between.
  const int64_t guild_damage = raid.GuildBossData_New->guild_total_dmg();
  PassADay();
  EXPECT_EQ(raid.FightsLeft(), 2);
  EXPECT_GT(raid.GuildBossData_New->guild_total_dmg(), guild_damage) << "the others went on";
  FightTheBoss(first.Target / 2);
  EXPECT_TRUE(raid.HasClaimableReward(BossRewardType::Self));
  // Worked out once, before the loop. Asked for again in each round, the end of the week would
  // move on with the clock and never be reached.
  const int64_t monday =
      Utils::TimeHelp::PeriodEnd(Utils::TimeHelp::Period::week, Utils::TimeHelp::CurTime());
  while (Utils::TimeHelp::CurTime() < monday) PassADay();
  EXPECT_EQ(raid.GuildBossData_New->total_dmg(), 0);
  const int64_t coins = Owned(Const::GuildCoinID);
  EXPECT_EQ(RefusalOf({"rpc_get_mail_award", R"({"id":"0","lang":"1"})"}), "");
  run.Play(1);
  EXPECT_GE(Owned(Const::GuildCoinID) - coins, first.Reward.Get(Const::GuildCoinID)) << "it came by mail";
}

}  // namespace
