// A list that is longer than its window opens where a reward can be claimed, and else at its beginning.
#include "app/count_everything.h"
#include "engine/core/scene.h"
#include "engine/ui/list_view.h"
#include "engine/ui/toggle.h"
#include "framework/constants.h"
#include "game/every_screen.h"

namespace {

// Claims until a freshly opened screen has no claim button in reach, then makes the window taller.
// A claim button that appears only then was hidden by the place at which the list opened.
class LongLists : public EveryScreen {
 protected:
  // He has reached everything, and claims what he sees until the screen shows nothing more to claim.
  void Look(const std::string& name) override {
    constexpr int kMostClaims = 300;
    game.OnServer(ReachEverything);
    for (int claims = 0; claims < kMostClaims; ++claims) {
      // Claiming may leave the list at a place where nothing is due. Only a screen opened anew
      // shows where it begins, so the second search decides whether he is done.
      if (ClaimButtons().empty()) Reopen();
      const auto due = ClaimButtons();
      if (due.empty()) break;
      // Remembered because a claim may lead to another screen, from which ComeBack has to find the
      // way.
      const auto screens = OpenScreens();
      due.front().Tap();
      game.Play(2, kStep);
      // The award page has to go before the screens are compared, or it would itself count as a
      // change of screens.
      Utils::UI::DeleteUI("UIAward");
      game.Play(0.5, kStep);
      if (!game.InMainScene() || OpenScreens() != screens) ComeBack(screens);
    }
    // The screen is not opened again here: the taller window must show the same list at the place
    // where it opened.
    game.Resize({.name = "", .width = kPhone.width, .height = 3000});  // everything is in view
    game.Play(0.5, kStep);
    for (const Widget& hidden : ClaimButtons()) Note(name + " opens with " + hidden.Name() + " out of view");
    // The next screen has to be judged in the phone's window again.
    game.Resize(kPhone);
    game.Play(0.5, kStep);
  }
  void PressAndReturn(const Widget&, const std::string&) override {}
  bool MayBeSoldOut(std::string_view) const override { return true; }

  static void ReachEverything(localserver::CallContext& call) {
    CountEverything(call);
    for (auto* group : localserver::Groups()) {
      // A group may lack either function, so both are tested before the call.
      if (group->paid) group->paid(call, 500);
      if (group->spent) group->spent(call, {{Const::DiamondID, 20'000}});
    }
  }
  // Keeps reachable buttons in lists that are not grey and whose words contain "Claim". The search
  // is for the English word, so the suite runs in English.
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

// Taps the tabs that are off while the scrollable lists stand at their end, and notes a list that
// is still there afterwards.
class ListsOfTabs : public EveryScreen {
 protected:
  void Look(const std::string& name) override {
    for (const Widget& tab : ReachableWidgets()) {
      const auto* toggle = tab.object() ? tab.object()->Find<engine::Toggle>() : nullptr;
      if (!toggle || !IsTab(tab) || toggle->IsOn()) continue;
      std::vector<Ref<engine::ListView>> scrolled;
      for (auto* list : App::State<engine::Scene>().interface().AllBelow<engine::ListView>(false))
        if (list->ScrollRange() > 0 && !list->endless) scrolled.emplace_back(list);
      // The far end is 1 for a horizontal list and 0 for a vertical one.
      for (const auto& list : scrolled) list->SetPlace(list->horizontal ? 1 : 0);
      if (!tab.Tap()) continue;
      game.Play(1, kStep);
      // A list may be gone, hidden or too short to scroll after the tap; such a list is not
      // judged. Otherwise less than one unit from the end counts as the end.
      for (const auto& list : scrolled)
        if (list && list->object().ActiveInTree() && list->ScrollRange() > 0 &&
            list->Offset() + 1 > list->ScrollRange())
          Note(name + ": " + tab.Name() + " shows the end of its list");
    }
  }
  void PressAndReturn(const Widget&, const std::string&) override {}
  bool MayBeSoldOut(std::string_view) const override { return true; }
};

TEST_P(ListsOfTabs, BeginAtTheirBeginningWhereverTheFormerOneStood) { WalkThrough(); }
INSTANTIATE_TEST_SUITE_P(Complete, ListsOfTabs, testing::Values(engine::Language::English));

}  // namespace
