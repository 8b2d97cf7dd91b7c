// The level passes, an activity's pass and the season, through their screens.
#include "data/offers/passes.h"

#include "activities/activity_run.h"
#include "activity.pb.h"
#include "app/count_everything.h"
#include "data/offers/pass_rules.h"
#include "data/offers/purchases.h"
#include "data/offers/season_rewards.h"
#include "data/player/red_dots.h"
#include "data/social/mailbox.h"
#include "localserver/season.h"
#include "mail.pb.h"
#include "tables/pass_tables.h"
#include "tables/season_tables.h"
#include "tables/shop_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "ui/framework/osa_list_adapter.h"

namespace {

using testing::Contains;
using Utils::Table::Load;

// Tests the level passes, an activity's pass and the season, partly by pressing handlers on their
// screens and partly by sending claims straight to the server to read its refusals. The fixture
// logs in, sets up the red dots and offers helpers that press, compare the wallet before and
// after, and grant season experience on the local server. Tiers go by gear number, where 0 is the
// free one. Longer tests move the clock over the end of an activity or a season and log in again,
// then look in the mailbox for what was left unclaimed.
struct PassScreens : ActivityScreens {
  PassScreens() {
    LogInAgain();
    Global<RedDotManage>().InitRedDotDict();
  }
  void Press(const char* handler, const char* value = "") {
    engine::Press(handler, value);
    run.Play(1);
  }
  // Presses, and expects exactly these goods in the wallet and one pop-up.
  void Claim(const IntMap& goods, const char* handler, const char* value = "") {
    // Counts are compared as differences, so goods from earlier claims do not disturb the check.
    // The snapshot has to be taken before the press.
    std::map<int32_t, int64_t> before;
    for (const auto& [item, count] : goods) before[item] = Owned(item);
    Press(handler, value);
    for (const auto& [item, count] : goods) EXPECT_EQ(Owned(item) - before[item], count) << item;
    CloseAward(run);
    EXPECT_FALSE(Utils::UI::IsOpen("UIAward"));
  }
  // Looks SeasonInfo up anew at each call, so a test that logs in again between two calls reads
  // the season as it is then. It must have been loaded before.
  static const proto::activity::SeasonPassList& Season() { return *Global<Passes>().SeasonInfo; }
  void GainExp(int32_t exp) {
    run.Change([&](auto& call) { localserver::GrantSeasonExp(call, exp); });
  }
  // Sends a claim as the one-press request does, with id, type and gear written as JSON text
  // inside the field "extra". Returns the name of the server's error, or an empty text when the
  // claim was accepted.
  static std::string RefusalOfClaim(const char* call, const TextMap& extra) {
    return RefusalOf({call, TextMap{{"action", "ONECLICK"}, {"extra", engine::WriteRecord(extra)}}});
  }
};

TEST_F(PassScreens, ALevelPassPaysEachOwnedTierOnce) {
  const DRBattlePass& first = *Load<DRBattlePass>(101);
  EXPECT_TRUE(CheckRedDot(RedDotType::BattlePass, 1));
  Open("UILevelPack");
  Claim(first.FreePresents, "OnClickIconBtn", "0");
  Press("OnClickIconBtn", "0");
  EXPECT_THAT(run.Texts("UITips"), Contains("You've already claimed this reward."));
  Press("OnClickIconBtn", "2");
  EXPECT_THAT(run.Texts("UITips"), Contains("Buy this pass first."));

  Press("OnClickPurchaseBtn", "2");
  Press("OnClickCostBtn");
  Press("OnClickTestBuy");
  EXPECT_THAT(run.Texts("UILevelPack"), Contains("Bought"));
  Claim(first.T2Presents, "OnClickIconBtn", "2");

  // Claims what is left of pass 1 in the free tier and the bought one. The first step is skipped
  // because both its rewards were claimed above, and steps that require kAllOpen or more are left
  // out. After that the dot of pass 1 must be off, while the dot asked for without a pass still
  // shows.
  for (const DRBattlePass* step : Utils::Table::Group(&DRBattlePass::Type, 1))
    for (int32_t gear : {0, 2})
      if (step != &first && step->require < kAllOpen)
        EXPECT_TRUE(engine::Finish(Global<Passes>().RepReceoiveBattlePass({step->Id}, 1, gear)));
  LogInAgain();
  EXPECT_FALSE(CheckRedDot(RedDotType::BattlePass, 1));
  EXPECT_TRUE(CheckRedDot(RedDotType::BattlePass));
}

TEST_F(PassScreens, APassOpensAtTheFirstRewardThatWaits) {
  constexpr int kClaimed = 5;
  GainExp(5000);
  for (int i = 0; i < kClaimed; ++i) {
    // The season's steps are taken from the running season, since seasons use different rows,
    // while the level pass has its own group of type 1. Claiming the same number in both lets one
    // expected index serve both screens.
    const int32_t level_step = Utils::Table::Group(&DRBattlePass::Type, 1)[i]->Id;
    const int32_t season_step = SeasonSteps(Season())[i]->Id;
    EXPECT_TRUE(engine::Finish(Global<Passes>().RepReceoiveBattlePass({level_step}, 1, 0)));
    EXPECT_TRUE(engine::Finish(Global<Passes>().ReceiveSeasonReward({season_step}, 0)));
  }
  for (const char* screen : {"UILevelPack", "UISeason"}) {
    Open(screen);
    const auto* list = Utils::UI::FindUI(screen)->object().FindBelow<OSAGridAdapter>();
    // Indexes count from 0, so after five claims the first visible cell is number 5, the sixth
    // reward.
    EXPECT_EQ(list->Cells().front().index, kClaimed) << screen;
  }
}

TEST_F(PassScreens, WhatIsNotDueIsRefused) {
  struct Case {
    const char *call, *id, *type, *gear, *error;
  };
  // One valid claim is spoiled in one way at a time. "101,101" names the same reward twice in a
  // single request and is refused as already received, and season step 201 belongs to the rows of
  // another season.
  for (const Case& c : {Case{"rpc_battle_pass", "101", "1", "1", "Unpurchase"},
                        {"rpc_battle_pass", "115", "1", "0", "PreNotFinish"},
                        {"rpc_battle_pass", "101,101", "1", "0", "AlreadyRecieved"},
                        {"rpc_battle_pass", "101", "2", "0", "BadInput"},
                        {"rpc_battle_pass", "101", "1", "3", "BadInput"},
                        {"rpc_battle_pass", "101", "77", "0", "OutDate"},
                        {"rpc_season_pass", "102", "", "0", "PreNotFinish"},
                        {"rpc_season_pass", "101", "", "2", "Unpurchase"},
                        {"rpc_season_pass", "201", "", "0", "OutDate"},
                        {"rpc_season_pass", "130", "", "0", "NoRewardFind"}})
    EXPECT_EQ(RefusalOfClaim(c.call, {{"id", c.id}, {"type", c.type}, {"gear", c.gear}}), c.error) << c.id;
  // Both balances start at nothing, so a sum of 0 shows that no refused call paid diamonds or
  // gold, not even for the first half of "101,101".
  EXPECT_EQ(Owned(Const::DiamondID) + Owned(Const::GoldID), 0);
}

TEST_F(PassScreens, AnActivitysPassOpensByTheDayAndStartsAnewWithEachRun) {
  constexpr int32_t kPass = 1415;
  const auto claim = [](const char* id) {
    return RefusalOfClaim("rpc_battle_pass", {{"id", id}, {"type", "1415"}, {"gear", "0"}});
  };
  // The second round claims the same ids again. They are accepted only if the new run of the
  // activity has forgotten the claims of the first.
  for (int round = 0; round < 2; ++round) {
    EnterActivity(kPass);
    EXPECT_EQ(claim("141501"), "");
    EXPECT_EQ(claim("141502"), "PreNotFinish");
    NextDay();
    EXPECT_EQ(claim("141502"), "");
    // The login after the end makes the client and the server settle the finished run; a third
    // step that was never claimed is then out of date.
    WaitForEndOf(kPass);
    LogInAgain();
    EXPECT_EQ(claim("141503"), "OutDate");
  }
  Open("UIEmail");
  EXPECT_THAT(run.Texts("UIEmail"), Contains("Rewards you left behind"));
}

TEST_F(PassScreens, TheSeasonClimbsByTasksAndDiamondsAndPaysToItsLastChest) {
  Open("UISeason");
  proto::task::RpcTaskOnekeyAward login;
  login.set_taskid(1001);
  EXPECT_EQ(RefusalOf({"rpc_onekey_task_award", login}), "");
  EXPECT_THAT(run.Texts("UISeason"), Contains("10/100"));

  // The next level costs 180 diamonds here: with 179 the press leaves the season at level 1, and
  // one diamond more takes it to level 2 and the wallet to 0.
  run.Grant({{Const::DiamondID, 179}});
  Press("OnInstantBtn");
  Press("OnCostBtn");
  EXPECT_EQ(Season().level(), 1);
  run.Grant({{Const::DiamondID, 1}});
  Press("OnCostBtn");
  EXPECT_EQ(Owned(Const::DiamondID), 0);
  EXPECT_THAT(run.Texts("UISeason"), Contains("Lv 2"));

  Press("OnClickIconBtn", "1");  // a tier that is not bought offers itself
  EXPECT_THAT(run.Texts("UISeason"), Contains("Every season level unlocks its reward."));
  Press("OnClickCostBtn");
  Press("OnClickTestBuy");
  Claim(Load<DRSeasonReward>(101)->T1Presents, "OnClickIconBtn", "1");
  // A step is listed once for each tier that waits. Step 101 has only its free reward left, as its
  // bought one was just claimed, while 102 still has both.
  EXPECT_EQ(GetSeasonReceiveList(), (IntList{101, 102, 102}));

  GainExp(2800);
  Press("OnOneReceiveBtn");
  CloseAward(run);
  EXPECT_TRUE(GetSeasonReceiveList().empty());
  // The second tier is bought after everything else was claimed, so the next press on the
  // claim-all button has its rewards for the steps already reached.
  Press("OnClickGear", "2");
  Press("OnClickTestBuy");
  Press("OnOneReceiveBtn");
  CloseAward(run);
  GainExp(1'000'000);
  auto& steps = *WidgetsOn<OSAListAdapter>("UISeason").at(0);
  // The chest sits on the last step, so the list is scrolled there before its button is pressed.
  steps.ScrollTo(steps.Count() - 1);
  const DRSeasonReward& chest = *Load<DRSeasonReward>(130);
  // The chest pays its free goods up to Times times. One of these went with the claims above, so
  // with far more experience than needed a single press pays the remaining Times - 1 at once.
  Claim(localserver::Times(chest.FreePresents, chest.Times - 1), "OnClickBoxBtn");
  EXPECT_TRUE(GetSeasonReceiveList().empty());
}

TEST_F(PassScreens, SeasonsFollowWithoutEndAndMailWhatWasLeft) {
  GainExp(150);
  // Five seasons in a row, each beginning at the very second the last one ended and at level 1.
  // Odd seasons start with step 101 and even ones with 201. The number in the mail's title keeps
  // an older mail from passing for the newest.
  for (int32_t season = 2; season <= 6; ++season) {
    const int64_t end = Season().season().end_time();
    WaitUntil(end);
    LogInAgain();
    EXPECT_EQ(Season().season().season(), season);
    EXPECT_EQ(Season().season().start_time(), end);
    EXPECT_EQ(Season().level(), 1);
    EXPECT_EQ(GetSeasonReceiveList(), IntList{season % 2 == 1 ? 101 : 201});
    Open("UIEmail");
    EXPECT_THAT(run.Texts("UIEmail"), Contains("Season " + std::to_string(season - 1) + " is over"));
    Utils::UI::DeleteUI("UIEmail");
  }
}

TEST_F(PassScreens, AClockThatIsSetBackOverItsBeginningLeavesTheSeasonAsItIs) {
  const int64_t begin = Season().season().end_time();
  WaitUntil(begin);
  LogInAgain();
  // At 100 a level, 150 experience make level 2. A season begun anew would show level 1 instead.
  GainExp(150);
  const std::string look = R"({"action":"GET"})";
  run.Change([&](localserver::CallContext& call) {
    // Asks the server for the season with the same player but a clock 60 seconds before the
    // season's beginning. The client's own request afterwards, at the right time, must find the
    // season untouched.
    localserver::CallContext before{call.player, call.user, look, begin - 60, call.random};
    localserver::Answer("rpc_season_pass", before);
  });
  EXPECT_TRUE(Await(Global<Passes>().InitSeasonInfo()));
  EXPECT_EQ(Season().level(), 2);
}

TEST_F(PassScreens, ASeasonIsAsLongAsItsRowNowSays) {
  // Changes the loaded row itself, so the server reads the longer season from the table on its
  // next answer. An end time stored when the season began would fail the check.
  auto& row = const_cast<DRSeasonSchedule&>(*ScheduleOf(Season().season().season()));
  row.SeasonClosed += int32_t(Utils::TimeHelp::day);
  EXPECT_TRUE(Await(Global<Passes>().InitSeasonInfo()));
  EXPECT_EQ(Season().season().end_time(), row.SeasonClosed);
}

// The tasks that he has finished are claimed for him when their lists end, in that season and in the next.
TEST_F(PassScreens, WhoStaysAwayForLongIsPaidOnceForTheSeasonThatHePlayed) {
  constexpr int32_t kExpPerLevel = 100, kWeeklyTasks = 2, kChampionGoals = 12;
  // Reckons the experience the server should arrive at: the 250 granted here plus that of the
  // weekly tasks and champion goals, which CountEverything completes without claiming them.
  int32_t exp = 250;
  GainExp(exp);
  run.Change(CountEverything);
  for (const int32_t type : {kWeeklyTasks, kChampionGoals})
    for (const DRTask* task : Utils::Table::Group(&DRTask::Type, type)) exp += task->SeasonExp;
  IntMap reached;
  for (const DRSeasonReward* step : Utils::Table::Group(&DRSeasonReward::Type, 1))
    if (step->Level <= 1 + exp / kExpPerLevel) AddGoods(reached, step->FreePresents);

  run.app.PassBy(double(50 * Utils::TimeHelp::day));
  LogInAgain();
  LogInAgain();  // the session had expired
  IntMap mailed;
  const auto mails = Global<Mailbox>().EmailInfo->mails();
  // Adds up the attachments of all the season mails, so a season paid twice would show as double
  // the expected count.
  for (const auto& header : mails)
    if (header.mail_id() == "Offer_SeasonMail")
      AddGoods(mailed, AttachmentsOf(*Await(Global<Mailbox>().RpcCheckEmailContent(header.uid()))));
  for (const auto& [id, count] : reached) EXPECT_EQ(mailed.Get(id), count) << id;
}

}  // namespace
