// The tutorial, followed by tapping where it points.
#include "data/main/main_screen.h"
#include "data/tutorial/guide_component.h"
#include "engine/ui/pointer.h"
#include "main/home_run.h"

TEST_F(PlayerScreens, TheTutorialLeadsToTheFirstFunctions) {
  auto& guide = Global<GuideComponent>();
  guide.SwitchOn();
  WinLevel(run, 1);
  WinLevel(run, 2);
  Utils::UI::OpenUI("UIMain");
  std::vector<int32_t> seen;
  for (int turn = 0; turn < 70; ++turn) {
    run.Play(1.5);
    if (auto* screen = Utils::UI::FindUI("UIGuide")) {
      const Object* arrow = nullptr;
      screen->object().EachBelow([&](const Object& o) {
        if (o.name == "finger" && o.parent()->ActiveInTree()) arrow = &o;
        return true;
      });
      if (!arrow) continue;
      seen.push_back(guide.CurGuide());
      screen->object().FindBelow<engine::PointerTarget>()->OnClick({.at = arrow->Position()});
    } else if (Utils::UI::IsOpen("UINewFuncUnlock")) {
      Utils::UI::FindUI("UINewFuncUnlock")->OnClickBackGround();
    } else if (!Utils::UI::FindUI("UIMain")->IsTopActive()) {
      Utils::UI::CloseAll("UIMain");
    } else {
      Global<MainScreen>().Skip.Raise({PageType::Battle});
    }
  }
  EXPECT_THAT(seen, testing::UnorderedElementsAre(101, 103, 201, 202, 401, 402, 501, 601, 801));
  for (const int32_t step : seen) EXPECT_TRUE(guide.GuideComplete(step)) << step;
}

TEST_F(PlayerScreens, ATutorialStepWhoseTargetIsGoneEndsUnrecorded) {
  auto& guide = Global<GuideComponent>();
  guide.SwitchOn();
  Object& target = Object::New("Target", &App::State<engine::Scene>().interface());
  guide.AddCheckGuideID(103, target);
  ASSERT_TRUE(guide.IsGuiding());
  target.Destroy();
  run.Play(2);
  EXPECT_FALSE(guide.IsGuiding() || guide.GuideComplete(103) || Utils::UI::IsOpen("UIGuide"));
}
