// Buying a fund's tier on its screen and claiming what it holds.
#include "data/offers/funds.h"

#include "../ui/player_screens.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"

namespace {

TEST_F(PlayerScreens, AFundPaysEachOwnedTierOnce) {
  const auto press = [this](const char* button) {
    engine::Press(button);
    run.Play(1);
  };
  Utils::UI::OpenUI("UIFund");
  run.Play(1);
  engine::Press("OnClickIconBtn", "1");  // a tier that is not bought offers itself
  run.Play(1);
  press("OnClickCostBtn");
  press("OnClickTestBuy");
  EXPECT_TRUE(Global<Funds>().OpenFrunds());
  EXPECT_TRUE(CheckRedDot(RedDotType::Fund));
  EXPECT_FALSE(engine::Finish(Global<Funds>().RpcReceiveUserFrunds(1, 93402))) << "not bought";
  EXPECT_FALSE(engine::Finish(Global<Funds>().RpcReceiveUserFrunds(2, 93401))) << "not reached";
  press("OnkeyGet");
  EXPECT_EQ(Global<Wallet>()->gem, 20 + 200);
  EXPECT_FALSE(CheckRedDot(RedDotType::Fund));
  EXPECT_FALSE(engine::Finish(Global<Funds>().RpcNewReceiveUserFrunds(10)));
}

}  // namespace
