/*
 * Works the guild's windows the way a finger does and judges them by their texts, their toasts and
 * the client's records. A test begins on the guild page without a guild and goes on through Join,
 * as a member, or Found, as a leader. Presses are followed by a second of play, so that the answer
 * has come and the window has changed before the next step; shorter waits mark the places where
 * haste is being tested. With run.Change and run.link a test changes the server or the line
 * without the client knowing.
 */
#include "app/player_steps.h"
#include "data/core/server_connection.h"
#include "data/equipment/equipment.h"
#include "data/guild/guild_market.h"
#include "data/guild/guild_raid.h"
#include "data/guild/guild_tasks.h"
#include "data/offers/month_cards.h"
#include "engine/assets/resources.h"
#include "engine/host/device.h"
#include "framework/enumerations/constants.h"
#include "game/finger.h"
#include "guild.pb.h"
#include "localserver/wallet.h"
#include "tables/guild_tables.h"
#include "tables/hero_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/screens/guild/guild_boss_invite_page.h"
#include "ui/screens/guild/guild_exchange_board.h"
#include "ui/screens/guild/guild_exchange_goods.h"
#include "ui/screens/guild/guild_score_box.h"
#include "ui/screens/guild/guild_settings.h"
#include "user.pb.h"
#include "util/scene_search.h"

using testing::Contains;
using testing::HasSubstr;
using testing::Not;
using Utils::UI::IsOpen;

namespace {

struct GuildScreens : PlayerScreens {
  Guild& guild = Global<Guild>();
  GuildMarket& market = Global<GuildMarket>();
  GuildRaid& raid = Global<GuildRaid>();

  GuildScreens() {
    // The balances that the tests expect start from these 1000 diamonds: 700 after founding a
    // guild, and 500 after a new name as well.
    run.Grant({{Const::DiamondID, 1000}});
    Utils::UI::OpenUI("UIGuild");
    run.Play(1);
  }
  // Presses the first widget with the handler that a finger can reach.
  void Tap(const char* handler, const char* value = "") {
    engine::Press(handler, value);
    run.Play(1);
  }
  // Presses a given widget, for lists in which several entries share one handler and the first
  // would be the wrong one.
  void Tap(Component& widget) {
    engine::Press(widget.object());
    run.Play(1);
  }
  void Back() {
    App::State<engine::BackKeys>().Press();
    run.Play(1);
  }
  // Fills the input fields in the order in which the screen has them. With fewer texts than
  // fields, the rest keep what they hold.
  static void Type(const char* screen, const StringList& texts) {
    const auto inputs = WidgetsOn<engine::InputField>(screen);
    for (size_t i = 0; i < texts.size(); ++i) inputs.at(i)->SetText(texts[i]);
  }
  void ExpectToast(const char* key) {
    // The key is turned into its text here, so that the tests do not depend on the wording.
    EXPECT_THAT(run.Texts("UITips"), Contains(App::State<engine::Localization>().Raw(key))) << key;
  }
  void Join() {
    Tap("OnClickAutoJoin");
    ASSERT_EQ(guild.GuildInfo->name(), "SoupGuard");
  }
  void Found() {
    Tap("OnClickCreateGuild");
    Type("UIGuildCreate", {"Ladles", "Soup for all", "Bring a spoon"});
    // Chooses admission by application. With free entry nobody would wait to be admitted, and the
    // tests of the applicants would have nothing to work on.
    Tap(*WidgetsOn<GuildSettingsForm>("UIGuildCreate")[0]->applyType);
    Tap("OnClickCreate");
    ASSERT_TRUE(guild.IsGuildLeader());
  }
  void Pass(int64_t seconds) {
    run.app.Step(double(seconds));
    run.Play(5);
  }
  // A widget that no screen places, on top of the guild's screen.
  template <class C>
  C& Place(const std::string& name) {
    // The new widget becomes a child of the open guild page and goes away with it, so the returned
    // reference must not be used after UIGuild closes.
    const engine::Prefab widget = App::State<engine::Resources>().Get("ui/guild/" + name);
    return widget.New(&Utils::UI::FindUI("UIGuild")->object()).template Get<C>();
  }
};

TEST_F(GuildScreens, AnApplicantFindsAGuildAndIsAdmittedOvernight) {
  // The page has searched once by itself when it opened, without a tap.
  EXPECT_EQ(run.link->Count("rpc/rpc_guild_search"), 1);
  Tap("OnClickFind");
  ExpectToast("Delete_Tips_Error");
  Tap("OnClickToggle");
  EXPECT_EQ(guild.AllGuilds->list_size(), 4);
  Type("UIGuild", {"watch"});
  Tap("OnClickFind");
  Tap("OnClickSimpleInfo");
  Tap("OnClickCopy");
  // The copied id shows that the search has found the guild that asks for applications, which is
  // why the join below ends in "Applied".
  EXPECT_EQ(App::State<engine::Device>().Clipboard(), "100103");
  Back();
  Tap("OnClickJoin");
  EXPECT_THAT(run.Texts("UIGuild"), Contains("Applied"));
  // The window for founding is left open on purpose. It has to close by itself when he is admitted
  // overnight, since a member cannot found a guild.
  Tap("OnClickCreateGuild");
  Pass(86'400);
  EXPECT_FALSE(IsOpen("UIGuildCreate"));
  EXPECT_THAT(run.Texts("UIGuild"), Contains("Enter the hall"));
  Tap("OnClickAution");
  EXPECT_THAT(run.Texts("UIGuildAuction"), Contains("Haggle"));
}

TEST_F(GuildScreens, AMemberReadsTheDetailsLeavesAndWaitsADayInHisNextGuild) {
  Join();
  Tap("OnClickHelp");
  Back();
  // Press alone lets no time pass, so the next tap comes while the auction is still on its way.
  // Both windows then stand open, and leaving the guild has to close the two of them.
  engine::Press("OnClickAution");  // with another finger
  Tap("OnClickGuildDetails");
  EXPECT_THAT(run.Texts("UIGuildHall"), Not(Contains("Applications")));
  Tap("OnClickPlayerInfo");
  EXPECT_THAT(run.Texts("UIGuildHall"), Contains("ID: 880001"));  // the leader heads the list
  EXPECT_THAT(run.Texts("UIGuildHall"), Not(Contains("Remove")));
  Tap("OnClickToggle", "acc");
  EXPECT_EQ(WidgetsOn<ItemCommonPrefab>("UIGuildHall").size(), 6u) << "his relics";
  // The viewed member is set while his card is open. It must be empty again after he has left, as
  // checked below.
  EXPECT_FALSE((*Global<Equipment>().ViewedMember)->gemsplans().slots().empty());
  EXPECT_THAT(run.Texts("UIGuildHall"), Not(Contains("Chips"))) << "nobody has any";
  Back();
  Tap("OnClickGuildDesc");
  EXPECT_THAT(run.Texts("UIGuildHall"), Contains("4500"));
  Back();
  Tap("OnClickNotices");
  EXPECT_THAT(run.Texts("UIGuildHall"), Contains(HasSubstr("joined the guild")));
  Tap("OnClickGuildSetting");
  EXPECT_THAT(run.Texts("UIGuildManage"), Not(Contains("Settings")));
  Tap("OnClickQuitGuild");
  Tap("OnClickOk");
  EXPECT_FALSE(IsOpen("UIGuildManage") || IsOpen("UIGuildHall") || IsOpen("UIGuildAuction"));
  EXPECT_FALSE(*Global<Equipment>().ViewedMember);

  Tap("OnClickJoin");
  // He has changed guilds today, so the boss is closed to him until a day has passed.
  Tap("OnClickFightBoss");
  ExpectToast("NewJoinGuild");
  Pass(86'400);
  Tap("OnClickFightBoss");
  EXPECT_TRUE(IsOpen("UIGuildBoss"));
}

TEST_F(GuildScreens, HisCardShowsTheLevelsThatHisGearHas) {
  run.Change([](auto& call) {
    // The levels are changed on the server before he joins, so that the card can show the new
    // ones.
    for (auto& [uid, piece] :
         call.player.template Change<localserver::Pieces<proto::inventory::InventoryEquip>>().all)
      piece.set_lvl(9);
  });
  Join();
  Tap("OnClickGuildDetails");
  // The leader heads the list, so the player himself is the second entry.
  Tap(*WidgetsOn<OSABaseItem>("UIGuildHall").at(1));
  EXPECT_THAT(run.Texts("UIGuildHall"), Contains("Lv 9"));
}

TEST_F(GuildScreens, FoundingChecksTheTextsAndTakesOnlyAConfirmedEmblem) {
  Tap("OnClickCreateGuild");
  // Each row pairs three texts with the toast they cause. In the fourth, the blank last text is
  // the fault: spaces inside the second one are allowed, as Found shows. Nothing is founded in
  // these rounds, so the window stays open for the next.
  const std::pair<StringList, const char*> faults[] = {
      {{"", "a", "b"}, "Guild_NameErr03"},
      {{std::string(25, 'a'), "a", "b"}, "Guild_NameErr02"},
      {{"Two words", "a", "b"}, "Guild_NameErr"},
      {{"Ladles", "Two words", " "}, "Guild_SloganErr03"},
      {{"SoupGuard", "a", "b"}, "Guild_ErrNameTaken"},
  };
  for (const auto& [texts, toast] : faults) {
    Type("UIGuildCreate", texts);
    Tap("OnClickCreate");
    ExpectToast(toast);
  }
  // Opens the emblems, changes to a group and picks its second entry. Nothing is confirmed yet;
  // that is left to the caller.
  const auto choose = [&](const char* kind) {
    Tap("OnClickChangeIcon");
    Tap("OnClickGroup", kind);
    Tap(*WidgetsOn<OSABaseItem>("UIGuildCreate").at(1));
  };
  choose("2");
  Tap("OnClickChange");
  // This choice is left with the back key, so the emblem confirmed before it has to remain.
  choose("1");
  Back();
  Type("UIGuildCreate", {"Ladles", "<size=90>a", "<size=90>b"});
  Tap("OnClickCreate");
  EXPECT_EQ(guild.GuildInfo->icon(), 102'001);
  // Founding costs 300 once. The failed attempts before it have cost nothing.
  EXPECT_EQ(Owned(Const::DiamondID), 700);
  // The tag has to appear as plain letters, or a player could blow up the text on everybody's
  // page.
  EXPECT_THAT(run.Texts("UIGuild"), Contains(Plain("<size=90>b")));
}

TEST_F(GuildScreens, TheLongestNoticeCanBeRead) {
  const auto bytes = size_t(Const::GetTableConst(Const::TableDefine::ConstType::GuildNoticeMaxlength));
  std::string notice;
  // The letter takes three bytes in UTF-8, and the loop stops before the limit is touched: with a
  // limit of 300 bytes it would end at 297, which is 99 wide letters.
  for (const std::string letter = "城"; notice.size() + letter.size() < bytes;) notice += letter;
  EXPECT_TRUE(Await(guild.RpcGuildCreate("Ladles", {1, 101}, {Const::GuildApplyType::Free, notice, notice})));
  for (const char* screen : {"UIGuild", "UIGuildHall", "UIGuildManage"}) {
    Utils::UI::OpenUI(screen);
    run.Play(1);
    EXPECT_THAT(Blemishes(), testing::IsEmpty());
  }
}

TEST_F(GuildScreens, ALeaderAdmitsRemovesAndHandsOver) {
  Found();
  Tap("OnClickGuildDetails");
  // Two applicants wait after the founding. One is admitted and the other rejected, so the list
  // must be empty until others apply overnight.
  Tap("OnClickGuildApplyList");
  Tap("OnClickAgree");
  Tap("OnClickReject");
  EXPECT_THAT(run.Texts("UIGuildHall"), Contains("Nobody is waiting."));
  Pass(86'400);
  Tap("OnClickApplyAll");
  // The leader, the one admitted yesterday and the two who applied overnight.
  ASSERT_EQ(guild.GuildInfo->members_size(), 4);
  Back();
  for (const char* action : {"OnKickMember", "OnChangeLeader"}) {
    // The second entry is looked up again in each round, because the list is built anew after the
    // first member has been removed.
    Tap(*WidgetsOn<OSABaseItem>("UIGuildHall").at(1));
    Tap(action);
  }
  EXPECT_TRUE(run.Asked("the leader?"));
  Tap("OnClickOk");
  EXPECT_EQ(guild.GuildInfo->members_size(), 3);
  // The buttons of a leader have to vanish at once after the handover, without the window being
  // opened again.
  EXPECT_THAT(run.Texts("UIGuildHall"), Not(Contains(testing::AnyOf("Remove", "Applications"))));
}

TEST_F(GuildScreens, ALeaderOfOthersHandsOverBeforeHeLeaves) {
  Found();
  Utils::UI::OpenUI("UIGuildManage");
  run.Play(1);
  Tap("OnClickQuitGuild");
  // Alone in his guild he may leave, and the question warns him what becomes of it. With one
  // member more, the same button leads to a refusal.
  EXPECT_TRUE(run.Asked("without members"));
  EXPECT_THAT(Blemishes(), testing::IsEmpty());
  Tap("OnClickCancel");
  ASSERT_TRUE(Await(guild.RpcGuildAcceptApply({guild.GuildApplyListData->list(0).id()}, true)));
  ASSERT_TRUE(Await(guild.RpcGuildInfo()));
  Tap("OnClickQuitGuild");
  Tap("OnClickOk");
  ExpectToast("Guild_ErrHandOverFirst");
}

TEST_F(GuildScreens, ApplicantsWhoCouldNotBeAdmittedAreNamedOneASecond) {
  Found();
  Tap("OnClickGuildDetails");
  Tap("OnClickGuildApplyList");
  // The text is put together before the call, while the client's list still holds the name.
  const std::string second = guild.GuildApplyListData->list(1).name() + " couldn't be admitted.";
  run.Change(
      [](localserver::CallContext& call) { call.player.Change<proto::guild::GuildApplyListRes>().Clear(); });
  Tap("OnClickApplyAll");
  EXPECT_THAT(run.Texts("UITips"), testing::AllOf(Contains(HasSubstr("admitted")), Not(Contains(second))));
  // The first toast has come within the second that Tap plays. One more second brings the next, so
  // that the names do not cover each other.
  run.Play(1);
  EXPECT_THAT(run.Texts("UITips"), Contains(second));
}

TEST_F(GuildScreens, ALeaderChangesTheSettingsAndTheNameOnceAWeek) {
  Found();
  Tap("OnClickGuildDetails");
  Tap("OnClickGuildSetting");
  // The value tells two buttons with one handler apart: "false" leads to the settings, "true" to
  // the name.
  Tap("OnClickModify", "false");
  // Just the first field is filled, so the notice from the founding must still be there after
  // saving.
  Type("UIGuildManage", {"Stew for all"});
  Tap(*WidgetsOn<GuildSettingsForm>("UIGuildManage")[0]->freeType);
  Tap("OnClickModify");
  EXPECT_THAT(run.Texts("UIGuildManage"),
              testing::IsSupersetOf({"Stew for all", "Bring a spoon", "Anyone can join"}));
  Tap("OnClickModify", "true");
  Type("UIGuildManage", {"Spoons"});
  Tap("OnClickChangeName");
  EXPECT_THAT(run.Texts("UIGuild"), Contains("Spoons"));
  EXPECT_EQ(Owned(Const::DiamondID), 500);
  Tap("OnClickModify", "true");
  // A few seconds of the week have already passed, hence not a full seven days. Once the week is
  // over, the price of 200 takes the place of the waiting time.
  EXPECT_THAT(run.Texts("UIGuildManage"), Contains("6d 23h"));
  Pass(7 * 86'400);
  EXPECT_THAT(run.Texts("UIGuildManage"), Contains("200"));
}

// "Buy" appears as soon as the price has been cut.
TEST_F(GuildScreens, ASecondTapOnTheCutBuysNothingAndShortDiamondsAreTold) {
  Join();
  Tap("OnClickAution");
  const auto widgets = ReachableWidgets();
  const auto cut = std::ranges::find_if(widgets, [](auto& widget) { return widget.Is("OnClickCut"); });
  ASSERT_NE(cut, widgets.end());
  // The point is kept, not the widget, because the second tap has to hit whatever lies there by
  // then. It comes 0.3 seconds after the first, as an impatient finger would do it.
  const Vec2 finger = engine::TapPoint(*cut->object()).value();
  for (int taps = 0; taps < 2; ++taps) {
    engine::TapAt(finger);
    run.Play(0.3);
  }
  EXPECT_EQ(market.GuildAuctionData->cut_cnt(), 1);
  run.Play(1);
  EXPECT_EQ(market.GuildAuctionData->buy_cnt(), 0);

  // Takes the diamonds away on the server, so that the purchase fails for want of them and not
  // because of the haste tested above.
  run.Change([](auto& call) { localserver::Spend(call, {{Const::DiamondID, 1000}}, "Test"); });
  Tap("OnClickBuy");
  ExpectToast("Tips_DiamondNotEnoughBuy");
}

TEST_F(GuildScreens, AMemberContributesBargainsBuysAndClaimsAndAnOpenScreenSeesTheNextDay) {
  Join();
  // Plays a second more than Tap does before the award is closed, so that the award has fully
  // appeared.
  const auto earn = [&](const char* handler) {
    Tap(handler);
    run.Play(1);
    CloseAward(run);
  };
  Tap("OnClickContribute");
  const auto dot = [](const char* name) {
    // Looks the dot up anew at each call and counts it as visible only if its parents are shown,
    // too.
    return Utils::FindChildByName(Utils::UI::FindUI("UIGuildContribute")->object(), name)->ActiveInTree();
  };
  EXPECT_TRUE(dot("AdReddot") && dot("ContributeReddot"));
  earn("OnClickAD");
  EXPECT_TRUE(!dot("AdReddot") && dot("ContributeReddot"));
  EXPECT_TRUE(IsGrey("OnClickAD"));
  Tap("OnClickAD");
  ExpectToast("Tips_Count_NotEnough");
  EXPECT_FALSE(IsGrey("OnClickCost"));
  Tap("OnClickCost");
  // Removes the award and taps again after 0.3 seconds, where the button still has to ignore the
  // finger. Three contributions left prove that the second tap did not count.
  Utils::UI::DeleteUI("UIAward");
  run.Play(0.3);
  Tap("OnClickCost");  // too soon after the award
  EXPECT_THAT(run.Texts("UIGuildContribute"), Contains("3 left today"));
  EXPECT_EQ(Owned(Const::GuildCoinID), 40);
  Back();
  Tap("OnClickAution");
  Tap("OnClickCut");
  earn("OnClickBuy");
  // The one paid contribution has cost 20 of the 1000 diamonds. A second one would show here as
  // well.
  EXPECT_EQ(Owned(Const::DiamondID), 980 - market.GuildAuctionData->cut_price());
  Back();
  Tap("OnClickShop");
  Tap("OnClickBuy");
  Utils::UI::DeleteUI("UIAward");
  run.Play(0.3);
  Tap("OnClickBuy");  // too soon here, too
  EXPECT_THAT(run.Texts("UIGuildShop"), Contains("Left: 2/3"));
  // This tap comes a full second after the last and is heard, but the coins no longer suffice.
  Tap("OnClickBuy");
  ExpectToast("Tips_ItemCountNotEnough");
  Back();

  Tap("OnClickTask");
  earn("OnClickTask");  // claims all four
  earn("OnClickAD");
  EXPECT_THAT(run.Texts("UIGuildTask"), testing::IsSupersetOf({"45", "Finish a task with a video: 1/1"}));
  earn("OnClickMilestone");
  EXPECT_EQ(Global<GuildTasks>().GuildTaskHallData->chests_size(), 3);
  // The task window stays open over the day's change and has to show the new day by itself.
  Pass(86'400);
  EXPECT_THAT(run.Texts("UIGuildTask"), Contains("Finish a task with a video: 0/1"));
}

TEST_F(GuildScreens, AnotherMembersOfferIsTakenOnlyWithAChoiceMadeForIt) {
  Join();
  const auto& offers = market.Board().exchanges();
  ASSERT_FALSE(offers.empty());
  // A copy, because the entry changes on the board once the offer has been taken.
  const auto offer = (*InOrder(offers).begin()).second;
  // With a single kind on offer there would be nothing to choose.
  ASSERT_GT(offer.goods_out_size(), 1);
  Tap("OnClickShop");
  Tap("OnClickExChange");
  Tap("OnClickExchange");
  // A choice is made and the window cancelled. Opened again, it must not remember that choice, so
  // confirming asks him to select first.
  Tap("OnClickGoods");
  Tap("OnClickExchageCancel");
  Tap("OnClickExchange");
  Tap("OnClickExchageOK");
  ExpectToast("GuildExchange_SelecteGoods");
  Tap("OnClickGoods");
  Tap("OnClickExchageOK");
  ExpectToast("Tips_ItemCountNotEnough");
  // Grants exactly what the offer asks for, so that nothing is left after the exchange.
  run.Grant({{offer.goods_in().id(), offer.goods_in().num()}});
  Tap("OnClickExchageOK");
  EXPECT_EQ(Owned(offer.goods_out(0).id()), offer.goods_out(0).num());
  EXPECT_EQ(Owned(offer.goods_in().id()), 0);
  EXPECT_THAT(run.Texts("UIGuildShop"), Contains("Offers I took: 1/1"));

  CloseAward(run);
  // Another offer is open when the day changes. Its window has to go, since the board it belongs
  // to no longer exists.
  Tap("OnClickExchange");
  Pass(86'400);
  EXPECT_THROW(engine::Press("OnClickExchageOK"), std::runtime_error) << "yesterday's offer is gone";
}

TEST_F(GuildScreens, AnOfferHoldsTheKindsThatItsSlotsShow) {
  Join();
  IntList shards;  // of heroes of one rank
  for (const DRRole* hero : TradedHeroes()) {
    if (hero->Rank != TradedHeroes()[1]->Rank) continue;
    // He owns the hero and one full lot of the shards, which is what an offer of this kind takes.
    run.Grant({{hero->Id, 1}, {ShardOf(*hero), GetRoleRankExchangeAmount(*hero)}});
    shards.push_back(ShardOf(*hero));
  }
  // The taps below go up to index 5.
  ASSERT_GE(shards.size(), 6u);
  Utils::UI::DeleteUI("UIAward");
  Tap("OnClickShop");
  Tap("OnClickExChange");
  Tap("OnClickSendExchage");
  const auto tapLast = [&](int32_t id) {  // the lower list comes last
    auto cells = WidgetsOn<GuildShopExchangeGoods>("UIGuildShopExchange");
    std::erase_if(cells, [&](auto* cell) { return cell->data->goods.id != id; });
    engine::PressBelow(cells.at(cells.size() - 1)->object(), "OnClickGoods");
    run.Play(0.3);
  };
  tapLast(shards[0]);
  Tap("OnClickSend");
  ExpectToast("guild_exchage_select_four_goods_Out");
  // Kinds 1 to 4 fill the four slots, so 5 finds no room. The second tap on 2 frees its slot, and
  // 5 then takes it: the slots read 1, 5, 3, 4. The wanted kind stands before them, so cell 2 is
  // the second slot.
  for (const size_t kind : {1, 2, 3, 4, 5, 2, 5}) tapLast(shards[kind]);  // a fifth is ignored at first
  EXPECT_EQ(WidgetsOn<GuildShopExchangeGoods>("UIGuildShopExchange")[2]->data->goods.id, shards[5]);
  // Read before the offer is sent. Cancelling has to bring the shards back to this amount.
  const int64_t held = Owned(shards[1]);
  Tap("OnClickSend");
  IntList offered;
  for (const auto& [id, offer] : market.Board().exchanges())
    if (offer.goods_in().id() == shards[0] && id == guild.GuildSelfMemberInfo()->id())
      for (const auto& kind : offer.goods_out()) offered.push_back(kind.id());
  EXPECT_EQ(offered, (IntList{shards[1], shards[3], shards[4], shards[5]}));
  auto& board = *WidgetsOn<GuildShopExchange>("UIGuildShop").at(0)->itemlist;
  // His own offer is at the end of the list, and a finger reaches its button only when it has been
  // scrolled into view.
  board.ScrollTo(board.Count() - 1);
  run.Play(0.1);
  Tap("OnClickCancel");
  EXPECT_EQ(Owned(shards[1]), held);
}

TEST_F(GuildScreens, RecordsThatFailedToLoadComeWithTheNextGuildRecord) {
  engine::Finish(guild.RpcGuildApplyJoin("100101"), 0.1);
  // Asked for directly, past the guild's own call, so that the client does not take the record
  // yet.
  const auto record = engine::Finish(Ask<proto::guild::GuildInfo>({"rpc_guild_info"}), 0.1);
  auto onServer = [&](proto::guild::GuildInfo info) {
    run.Change([&](auto& call) { call.player.template Change<proto::guild::GuildInfo>() = info; });
  };
  onServer({});  // so that it refuses the loads
  // Hands the client a guild while the server knows of none. The loads that follow are refused,
  // and the auction stays closed.
  guild.TakeGuildInfo(*record);
  run.Play(5);
  ASSERT_FALSE(market.AuctionIsOpen());
  onServer(*record);
  // Opening the details reads the guild's record again, and with it the loads that failed before
  // are repeated.
  Tap("OnClickGuildDetails");
  EXPECT_TRUE(market.AuctionIsOpen());
}

TEST_F(GuildScreens, WhoWasRemovedMeanwhileLearnsItAndFindsOtherGuilds) {
  Join();
  Tap("OnClickContribute");
  // Removes him on the server while the window is open. The client learns it from the refusal of
  // his next action, closes the window and offers him other guilds.
  run.Change([](auto& call) { call.player.template Change<proto::guild::GuildInfo>().Clear(); });
  Tap("OnClickCost");
  ExpectToast("Guild_ErrNoGuild");
  EXPECT_FALSE(IsOpen("UIGuildContribute"));
  EXPECT_THAT(run.Texts("UIGuild"), Contains("Quick join"));
}

TEST_F(GuildScreens, WhatThePageReadsByItselfNeverCoversIt) {
  const gameserver::Reply lost{gameserver::Reply::Lost, ""};
  // Loses one kind of answer while the renewed connection makes the page read its data again. Such
  // a failure must not cover the page, since the player asked for nothing.
  const auto renewWithout = [&](const char* answer) {
    run.link->refuse = {{answer, lost}};
    Global<ServerConnection>().Renewed.Raise();
    run.Play(5);
    EXPECT_FALSE(run.Covered()) << answer;
    run.link->refuse.clear();
  };
  renewWithout("rpc/rpc_guild_search");
  // The list was lost above, so it is loaded again before he joins.
  Tap("OnClickRefresh");
  Join();
  renewWithout("rpc/rpc_guild_flower_rankings");

  Tap("OnClickContribute");
  run.link->refuse = {{"rpc/rpc_guild_info", lost}};
  // An edit that changes nothing still tells the listeners, which is all that is needed to make
  // the page read again.
  Global<MonthCards>().MonthCardsInfo.Change([](auto&) {});  // as when it is read again
  run.Play(5);
  EXPECT_FALSE(run.Covered());
}

TEST_F(GuildScreens, TheSearchScreenMakesItsPagesOnDemand) {
  Utils::UI::ChangeUI("UISearchGuild");
  run.Play(1);
  Tap("OnClickJoin");
  EXPECT_THAT(run.Texts("UISearchGuild"), Contains("GooseBrigade"));
  Tap("OnClickCreate");
  // The price of founding shows that the page has been made. After closing it must be gone again.
  EXPECT_THAT(run.Texts("UISearchGuild"), Contains("300"));
  Tap("OnClickClose");
  EXPECT_THAT(run.Texts("UISearchGuild"), Not(Contains("300")));
  Join();
  EXPECT_FALSE(IsOpen("UISearchGuild"));
}

TEST_F(GuildScreens, TheFightGroupTakesFiveAndClosesItsGaps) {
  Join();
  auto& page = Place<GuildBossInvitePage>("GuildBossInvitePage");
  // The page does not load its list itself; it gets the one fetched here.
  page.UpdatePanel(engine::Finish(raid.RpcGuildBossInviteList(), 0.1));
  run.Play(1);
  for (int i = 0; i < 5; ++i) Tap("OnClickInvite");
  // Kept before a slot is emptied, to follow this member afterwards. The list is ordered by
  // attack, so the first slot holds the stronger one.
  const auto second = page.memberSlots[1]->Data();
  EXPECT_GE(page.memberSlots[0]->Data()->atk(), second->atk());
  Tap("OnClickSlot");
  // The tap has emptied the first slot, and the others move up: the member from slot 1 now stands
  // in slot 0.
  EXPECT_EQ(page.InSlot(*second), 0);
  Tap("OnClickOK");
  EXPECT_TRUE(run.Asked("isn't full"));
  Tap("OnClickOk");
  // Going in with a gap needs a confirmation, and then uses up one of the two fights.
  EXPECT_EQ(raid.FightsLeft(), 1);
}

TEST_F(GuildScreens, AScoreBoxOpensAfterADayOfMembership) {
  Join();
  auto& box = Place<GuildScoreBox>("GuildScoreBox");
  // The box is filled by hand with enough points and as not yet claimed, so that the short
  // membership is the one reason for the refusal.
  box.UpdateBox(200, false, Utils::Table::Load<DRGuildLevelPoints>(1));
  Tap("OnClickBox");
  ExpectToast("GuildLevel_20");
  // Well over a day of membership, after which the same tap pays the coins and marks the box as
  // claimed.
  Pass(35 * 3600);
  Tap("OnClickBox");
  EXPECT_EQ(Owned(Const::GuildCoinID), 10);
  EXPECT_TRUE(box.RewardedObj->Active());
}

}  // namespace
