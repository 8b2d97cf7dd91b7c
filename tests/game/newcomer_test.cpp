// A newcomer's first battle, in the whole game.
#include <gmock/gmock.h>

#include "battle/scene/battle_guides.h"
#include "data/tutorial/guide_progress.h"
#include "engine/core/scene.h"
#include "engine/ui/press.h"
#include "framework/open_ui.h"
#include "game/finger.h"
#include "game/whole_game.h"
#include "ui/screens/tutorial/ui_guide.h"

namespace {

using testing::ElementsAre;

// Tries the matches in order until one takes the tap, so a match that refuses does not stop the
// search. False means that nothing was pressed.
bool Tap(std::string_view pattern) {
  return std::ranges::any_of(ReachableWidgets(), [&](const Widget& w) { return w.Is(pattern) && w.Tap(); });
}

bool Answer(std::string_view words) {
  return std::ranges::any_of(ReachableWidgets(),
                             [&](const Widget& w) { return w.Words() == words && w.Tap(); });
}

// Looked up at each call, so that no reference is held across the Restart.
const IntList& StepsDone() { return Global<GuideProgress>().guideData->guideIds; }

TEST(Newcomer, LearnsTheBattleInSpiteOfARestartAtAnyOfItsSteps) {
  for (const char* answer : {"Fight on", "Give up"}) {
    for (const size_t stepsBefore : {0, 1, 2}) {
      SCOPED_TRACE(testing::Message() << answer << " after " << stepsBefore);
      WholeGame game;
      const auto playUntil = [&](const std::function<bool()>& reached) {
        return game.Until(
            [&] {
              // Asked before anything is pressed: with two steps done, the restart comes while the
              // guide still points, not after its place was tapped.
              if (game.InBattle() && reached()) return true;
              if (GuidePointsAt()) engine::TapAt(GuidePointsAt()->WorldRect().mid);
              // The question left by the restart goes first, then an award that lies over the
              // screen; a battle is begun only when neither took a tap.
              if (game.InMainScene() && !Answer(answer) && !Tap("UIAward")) Tap("OnClickBattle");
              Tap("OnClickPanel");
              return false;
            },
            90);
      };
      ASSERT_TRUE(playUntil([&] {
        if (stepsBefore == 0) return bool(App::State<engine::Scene>().FindFirst<BattleGuide1>());
        return stepsBefore == 1 ? StepsDone().size() == 1 : bool(GuidePointsAt());
      }));
      // For 0 and 2 the wait ended on what is in the scene, so the count itself is still to be
      // proved.
      ASSERT_EQ(StepsDone().size(), stepsBefore);
      game.Restart(game.Time() + 10);
      ASSERT_TRUE(playUntil([] { return StepsDone().size() == 3; }));
      game.Play(1);
      EXPECT_THAT(StepsDone(), ElementsAre(1, 2, 3));
      EXPECT_FALSE(BattlePopup::AnyOpen() || Utils::UI::IsOpen("UIGuide"));
      EXPECT_THAT(game.complaints, testing::IsEmpty());
    }
  }
}

}  // namespace
