// The ladder of watched videos, from the count to the claims.
#include "../ui/player_screens.h"
#include "activity.pb.h"
#include "data/offers/ad_totals.h"
#include "data/offers/privileges.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"

namespace {

using engine::Finish;

struct VideoLadder : PlayerScreens {
  AdTotals& totals = Global<AdTotals>();
  void Watch(int videos) {
    for (int i = 0; i < videos; ++i) Finish(totals.ReportAdTotal());
  }
};

TEST_F(VideoLadder, AReachedStepPaysOnceAndGivesItsPrivilege) {
  Watch(4);
  EXPECT_FALSE(Finish(totals.RepReceiveAdTotal(1, false)));
  EXPECT_FALSE(Finish(totals.RepReceiveAdTotal(1, true)));
  Watch(1);
  EXPECT_TRUE(CheckRedDot(RedDotType::AdCumulative));
  for (const bool first : {true, false})
    for (const bool privilege : {false, true})
      EXPECT_EQ(Finish(totals.RepReceiveAdTotal(1, privilege)), first);
  EXPECT_EQ(Global<Wallet>()->gem, 20);
  EXPECT_FLOAT_EQ(Global<Privileges>().GetPrivilege(Privileges::Type::PatrolIncome), 10);
  EXPECT_FALSE(CheckRedDot(RedDotType::AdCumulative));
}

TEST_F(VideoLadder, VideosBeyondTheLastStepEarnVoidPieces) {
  Watch(LastAdStep() + 7);
  EXPECT_EQ(totals.AdTotalInfo->vacuity(), 2);
  EXPECT_EQ(totals.AdTotalInfo->vad_times(), 1);
  EXPECT_TRUE(Finish(totals.RepReceiveAdTotal(0, false)));
  EXPECT_FALSE(Finish(totals.RepReceiveAdTotal(0, false)));
}

TEST_F(VideoLadder, ANewPlayerSeesTheWayToTheFirstStep) {
  Utils::UI::OpenUI("UIAdCumulative");
  run.Play(1);
  EXPECT_THAT(run.Texts("UIAdCumulative"), testing::IsSupersetOf({"0/5", "5 more videos"}));
}

}  // namespace
