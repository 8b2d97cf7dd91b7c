// A list that is longer than its window opens where a reward can be claimed.
#include "app/count_everything.h"
#include "framework/constants.h"
#include "game/every_screen.h"

namespace {

class LongLists : public EveryScreen {
 protected:
  // He has reached everything, and claims what he sees until the screen shows nothing more to claim.
  void Look(const std::string& name) override {
    constexpr int kMostClaims = 300;
    game.OnServer(ReachEverything);
    for (int claims = 0; claims < kMostClaims; ++claims) {
      if (ClaimButtons().empty()) Reopen();
      const auto due = ClaimButtons();
      if (due.empty()) break;
      const auto screens = OpenScreens();
      due.front().Tap();
      game.Play(2, kStep);
      Utils::UI::DeleteUI("UIAward");
      game.Play(0.5, kStep);
      if (!game.InMainScene() || OpenScreens() != screens) ComeBack(screens);
    }
    game.Resize({.name = "", .width = kPhone.width, .height = 3000});  // everything is in view
    game.Play(0.5, kStep);
    for (const Widget& hidden : ClaimButtons()) Note(name + " opens with " + hidden.Name() + " out of view");
    game.Resize(kPhone);
    game.Play(0.5, kStep);
  }
  void PressAndReturn(const Widget&, const std::string&) override {}
  bool MayBeSoldOut(std::string_view) const override { return true; }

  static void ReachEverything(localserver::CallContext& call) {
    CountEverything(call);
    for (auto* group : localserver::Groups()) {
      if (group->paid) group->paid(call, 500);
      if (group->spent) group->spent(call, {{Const::DiamondID, 20'000}});
    }
  }
  static std::vector<Widget> ClaimButtons() {
    auto buttons = ReachableWidgets();
    std::erase_if(buttons, [](const Widget& w) {
      return !w.IsInList() || w.IsGrey() || w.Words().find("Claim") == std::string::npos;
    });
    return buttons;
  }
};

TEST_P(LongLists, OpenWhereSomethingCanBeClaimed) { WalkThrough(); }
INSTANTIATE_TEST_SUITE_P(Complete, LongLists, testing::Values(engine::Language::English));

}  // namespace
