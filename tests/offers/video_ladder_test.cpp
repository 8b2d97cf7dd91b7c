// The ladder of watched videos, from the count to the claims.
#include "../ui/player_screens.h"
#include "activity.pb.h"
#include "data/offers/ad_totals.h"
#include "data/offers/privileges.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "engine/ui/list_view.h"
#include "tables/item_tables.h"
#include "ui/framework/logic_ui_base.h"

namespace {

using engine::Finish;

// Tests the ladder of watched videos: the count of reports, the claims at its steps, the
// privileges they unlock and the pieces earned beyond its end. Watch reports videos one at a time
// and lets each report finish, so the totals are up to date when it returns. Tests of the line
// spoil the connection instead and wait for the client to repeat a report by itself. The screen's
// tests read the texts that a player would see.
struct VideoLadder : PlayerScreens {
  AdTotals& totals = Global<AdTotals>();
  void Watch(int videos) {
    for (int i = 0; i < videos; ++i) Finish(totals.ReportAdTotal());
  }
};

TEST_F(VideoLadder, AReachedStepPaysOnceAndGivesItsPrivilege) {
  Watch(4);
  // The first step needs five videos, so with four both its goods and its privilege are refused.
  EXPECT_FALSE(Finish(totals.RepReceiveAdTotal(1, false)));
  EXPECT_FALSE(Finish(totals.RepReceiveAdTotal(1, true)));
  Watch(1);
  EXPECT_TRUE(CheckRedDot(RedDotType::AdCumulative));
  // The first round claims the goods and then the privilege, and both succeed separately. The
  // second round repeats both and must be refused.
  for (const bool first : {true, false})
    for (const bool privilege : {false, true})
      EXPECT_EQ(Finish(totals.RepReceiveAdTotal(1, privilege)), first);
  EXPECT_EQ(Global<Wallet>()->gem, 20);
  EXPECT_FLOAT_EQ(Global<Privileges>().GetPrivilege(Privileges::Type::PatrolIncome), 10);
  EXPECT_FALSE(CheckRedDot(RedDotType::AdCumulative));
}

TEST_F(VideoLadder, EachPrivilegeAddsWholeFreeClaims) {
  constexpr auto kFree = ActorAttribute::ShopFreeDiamondCount;
  proto::activity::AdvertisementTotal unlocked;
  for (const auto& [id, value] : {std::pair(31, 1.5f), {32, 2.7f}}) {
    // Changes the loaded rows in place to get values with fractions.
    const_cast<DRKeyEvolved&>(*Utils::Table::Load<DRKeyEvolved>(id)).Attribute.Set(int32_t(kFree), value);
    (*unlocked.mutable_privilege())[id] = proto::activity::Received;
  }
  // Each value is cut to a whole number before adding: 1.5 gives 1 and 2.7 gives 2. Adding first
  // would make 4.2 and so 4.
  EXPECT_EQ(GetFreeTimes(unlocked, kFree), 1 + 2);
}

TEST_F(VideoLadder, ALostReportIsCountedOnceWhenTheLineIsBack) {
  Utils::UI::OpenUI("UIMain");
  run.Play(1);
  // With the first, the report never arrives; with the second, the server has counted it and only
  // the answer is missing. Repeating it must end at one more video in both cases.
  for (int* lost : {&run.link->lose, &run.link->lose_answers}) {
    const int32_t before = totals.AdTotalInfo->times();
    *lost = INT32_MAX;
    Spawn(totals.ReportAdTotal());
    run.Play(5);
    run.link->Mend();
    run.Play(150);
    EXPECT_EQ(totals.AdTotalInfo->times(), before + 1);
  }
}

TEST_F(VideoLadder, AServerThatCountsNoFurtherIsToldOnce) {
  const std::string call = "rpc/rpc_advertisement_total";
  Watch(1);
  // The server goes on answering 1 although the client has seen two videos. A client that repeated
  // its report until the numbers agreed would never stop.
  run.link->refuse = {{call, {gameserver::Reply::Done, R"({"info":{"times":1}})"}}};
  run.link->sent.clear();
  Watch(1);
  run.Play(5);
  EXPECT_EQ(run.link->Count(call), 1);
}

TEST_F(VideoLadder, VideosBeyondTheLastStepEarnVoidPieces) {
  // Three videos make a piece: 7 are two pieces with one video left over.
  Watch(LastAdStep() + 7);
  EXPECT_EQ(totals.AdTotalInfo->vacuity(), 2);
  EXPECT_EQ(totals.AdTotalInfo->vad_times(), 1);
  // Step 0 stands for the void pieces. One claim takes them all, so the next finds nothing.
  EXPECT_TRUE(Finish(totals.RepReceiveAdTotal(0, false)));
  EXPECT_FALSE(Finish(totals.RepReceiveAdTotal(0, false)));
}

TEST_F(VideoLadder, AKeyTogglesItsBubbleWhichActivatesThePrivilege) {
  Watch(5);
  Utils::UI::OpenUI("UIAdCumulative");
  run.Play(1);
  Object& firstStep = *Utils::UI::FindUI("UIAdCumulative")->object().FindBelow<engine::ListView>()->CellOf(5);
  // Opens, closes and opens again. It has to end open, because the unlock button pressed next is
  // in the bubble.
  for (const int bubbles : {1, 0, 1}) {
    engine::PressBelow(firstStep, "OnClickKeyEvolvedBtn");
    run.Play(1);
    EXPECT_EQ(std::ranges::count(run.Texts("UIAdCumulative"), "Patrol Bonus"), bubbles);
  }
  engine::Press("OnClickUnlockBtn");
  run.Play(1);
  EXPECT_FLOAT_EQ(Global<Privileges>().GetPrivilege(Privileges::Type::PatrolIncome), 10);
  EXPECT_THAT(run.Texts("UIAdCumulative"), testing::Not(testing::Contains("Patrol Bonus")));
}

TEST_F(VideoLadder, BeyondTheLastStepItsBarCountsTowardsAVoidPiece) {
  Watch(LastAdStep() + 1);
  Utils::UI::OpenUI("UIAdCumulative");
  run.Play(1);
  EXPECT_THAT(run.Texts("UIAdCumulative"), testing::IsSupersetOf({"Done", "1/3"}));
}

TEST_F(VideoLadder, ANewPlayerSeesTheWayToTheFirstStep) {
  Utils::UI::OpenUI("UIAdCumulative");
  run.Play(1);
  EXPECT_THAT(run.Texts("UIAdCumulative"), testing::IsSupersetOf({"0/5", "Videos to the next reward: 5"}));
  Watch(2);  // a report can arrive late
  // The screen stays open during the reports and is not opened anew, so it has to redraw itself
  // from 0/5 to 2/5.
  EXPECT_THAT(run.Texts("UIAdCumulative"), testing::IsSupersetOf({"2/5", "Videos to the next reward: 3"}));
}

}  // namespace
