// Who shows what the server grants: the award pop-up, or whoever has asked to.
#include "data/player/rewards.h"

#include "app/player_run.h"
#include "framework/constants.h"

namespace {

struct RewardRun : PlayerRun {
  Rewards& rewards = Global<Rewards>();
  RewardRun() {
    Login();
    Play(1);
  }
  void Award(int32_t id, int32_t count) {
    Change([&](auto& visit) { GrantAward(visit, {{id, count}}, "Test"); });
  }
  bool Shown() {
    Play(0.5);
    auto* pop_up = Utils::UI::FindUI("UIAward");
    if (pop_up) pop_up->CloseSelf();
    Play(3);  // with what flies to the bar
    return pop_up;
  }
};

TEST(Rewards, AreShownUnlessSomebodyHoldsThem) {
  RewardRun run;
  run.Award(Const::GoldID, 5);
  EXPECT_TRUE(run.Shown());
  {
    auto draw = run.rewards.Hold();
    run.Award(Const::GoldID, 5);
    run.Award(Const::DiamondID, 1);
    EXPECT_FALSE(run.Shown());
    EXPECT_EQ(draw.Take(), (IntMap{{Const::GoldID, 5}, {Const::DiamondID, 1}}));
    EXPECT_EQ(draw.Take({{7, 7}}), (IntMap{{7, 7}})) << "what else to show";
  }
  EXPECT_FALSE(run.Shown()) << "it has been taken";
  run.Award(Const::GoldID, 5);
  EXPECT_TRUE(run.Shown());
}

// However a draw ends, what came meanwhile is shown, and so is what comes later.
TEST(Rewards, AreShownAfterADrawThatFails) {
  struct Screen : Living {
    Task<> Draw(bool fails) {
      auto held = Global<Rewards>().Hold();
      co_await Delay(1);
      if (fails) throw std::runtime_error("no draw");
      co_await Delay(1000);
    }
  };
  for (bool fails : {true, false}) {
    RewardRun run;
    auto screen = MakeOwn<Screen>();
    Spawn(screen->Draw(fails));
    run.Award(Const::GoldID, 5);
    EXPECT_FALSE(Utils::UI::IsOpen("UIAward"));
    run.Play(1);
    screen = nullptr;
    EXPECT_TRUE(run.Shown());
    run.Award(Const::GoldID, 5);
    EXPECT_TRUE(run.Shown());
  }
}

}  // namespace
