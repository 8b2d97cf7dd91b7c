// The month cards' screen.
#include "../ui/player_screens.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "util/time_help.h"

namespace {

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

}  // namespace
