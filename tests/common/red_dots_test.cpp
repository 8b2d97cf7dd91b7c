/*
 * Checks when a red dot lights, by giving RedDotManage rules that the tests control. The fixture's
 * Bank rule compares its argument with a number kept in the App's state; a test changes that
 * number, triggers an update and reads Shown from the widgets. Locked functions and logins are
 * tested through CheckRedDot alone.
 */
#include "../ui/player_screens.h"
#include "engine/assets/resources.h"
#include "framework/enumerations/functions.h"
#include "ui/reddot/red_dot_item.h"

namespace {

struct RedDots : PlayerScreens {
  struct Wanted {
    int32_t argument = -2;
  };
  RedDots() {
    auto holds = [](int32_t argument) { return argument == App::State<Wanted>().argument; };
    Global<RedDotManage>().SetRule({RedDotType::Bank, holds});
  }
  RedDotItem& Dot(std::vector<RedDotType> types, int32_t argument = kNoRedDotArgument) {
    auto& dot = App::State<engine::Resources>()
                    .Get("ui/common/RedDot")
                    .New(&App::State<engine::Scene>().interface())
                    .Get<RedDotItem>();
    dot.curType = std::move(types);
    dot.SetParam(argument);
    run.Play(0.1);
    return dot;
  }
};

TEST_F(RedDots, AreRecheckedByAnyOfTheirTypesWithTheirOwnArgumentFirst) {
  RedDotItem& plain = Dot({RedDotType::FestivalActivity, RedDotType::Bank});
  RedDotItem& five = Dot({RedDotType::FestivalActivity, RedDotType::Bank}, 5);
  // A destroyed widget of the same type, which the updates below have to pass over.
  Dot({RedDotType::FestivalActivity}).object().DestroyNow();

  App::State<Wanted>().argument = 9;
  UpdateRedHot(RedDotType::Discord, 9);
  EXPECT_FALSE(plain.Shown()) << "not one of its types";
  // The plain dot takes the 9 from the update and lights, while the other asks with its own 5.
  UpdateRedHot(RedDotType::FestivalActivity, 9);
  EXPECT_TRUE(plain.Shown());
  EXPECT_FALSE(five.Shown());

  App::State<Wanted>().argument = 5;
  five.object().SetActive(false);
  // This check brings no argument: five still matches with its own 5, and plain has nothing that
  // matches.
  Global<RedDotManage>().ChcekActive1S();
  EXPECT_FALSE(plain.Shown());
  EXPECT_TRUE(five.Shown()) << "hidden widgets are updated too";
}

TEST_F(RedDots, StayDarkBehindALockedFunctionAndDuringALogin) {
  const auto always = [](int32_t) { return true; };
  // Replaces the fixture's rule. It would always light, so only the function still locked for a
  // new player keeps it dark.
  Global<RedDotManage>().SetRule({RedDotType::Bank, always, RedDotRule::Function::Patrol});
  Global<RedDotManage>().SetRule({RedDotType::Discord, always});
  EXPECT_FALSE(CheckRedDot(RedDotType::Bank));
  EXPECT_TRUE(CheckRedDot(RedDotType::Discord));
  App::State<Features>().BeginLogin();
  EXPECT_FALSE(CheckRedDot(RedDotType::Discord));
}

}  // namespace
