// The small components that templates of figures and scenery can carry.
#include "battle/actors/auto_flip.h"
#include "battle/actors/view_actor_ctrl.h"
#include "battle/quiet_field.h"
#include "battle/scene/scene_camera.h"

namespace {

TEST(AutoFlip, FacesItsWayOrItsTargetAndKeepsItsHangPointUnmirrored) {
  QuietField run;
  Object& figure = Object::New("Figure");
  const Object& hang_point = Object::New("HangPoint", &figure);
  auto& flip = figure.Add<AutoFlip>();
  flip.FlipFrequency = {};
  run.Frame();
  for (const auto& [x, facing] : {std::pair(-1.0f, -1.0f), {-0.99f, -1}, {2, 1}}) {
    figure.SetPosition({x, 0});
    run.Play(0.5);
    EXPECT_EQ(figure.LocalScale().x, facing) << x;
    EXPECT_EQ(hang_point.LocalScale().x, facing);
  }
  flip.SetTarget({-5, 0});
  run.Play(0.5);
  EXPECT_EQ(figure.LocalScale().x, -1);
}

TEST(ViewActorCtrl, PutsAFarActorToSleepAndWakesOnlyWhatWasAwake) {
  QuietField run;
  Object& actor = Object::New("Actor");
  const Object& art = Object::New("Art", &actor);
  const Object& spare = Object::New("Spare", &actor, false);
  auto& culling = actor.Add<ViewActorCtrl>();
  run.Frame();
  for (float distance : {21.0f, 20.0f}) {
    actor.SetPosition(Battle::LogicCamera()->CameraPostion + Vec2{distance, 0});
    culling.UpdateView();
    EXPECT_EQ(art.Active(), distance <= 20);
    EXPECT_FALSE(spare.Active());
  }
}

}  // namespace
