// The figures that bring the idle screens to life. They are set up in templates and decide nothing.
#include "data/heroes/heroes.h"
#include "engine/async/tween.h"
#include "engine/render/animated.h"
#include "framework/objects/component_base.h"
#include "tables/hero_tables.h"
#include "ui/widgets/model_holder.h"

// The leading hero walks in and strikes down one enemy after another.
class UIPatrolActorShow : public ComponentBase {
 public:
  Ref<ModelHolder> hero;
  Ref<Object> enmey;
  Ref<Object> leftEnd;               // where the hero stops
  Ref<Object> rightStart, rightEnd;  // where an enemy comes in, and where it is struck
  float heroMoveTime = 1;
  float AtkTime = 0.4f;  // seconds from the strike to the enemy's fall
  float speed = 1;       // of the enemy
  float repelDis = 30;
  float nextTime = 1;  // seconds until the next enemy
  DESCRIBE(hero, enmey, leftEnd, rightStart, rightEnd, heroMoveTime, AtkTime, speed, repelDis, nextTime)

 private:
  void CpnStart() override { Spawn(Run()); }
  Task<> Run();
  Task<> StrikeOneEnemy();
};
REGISTER(UIPatrolActorShow);

// Walks the figure below it from waypoint to waypoint, with a rest at each.
class IdleRoleMove : public ComponentBase {
 public:
  Ref<Object> root;  // its children are the waypoints
  float minWaitTime = 1, maxWaitTime = 5;
  float speed = 2;
  bool isRandom = false;  // else in turn
  DESCRIBE(root, minWaitTime, maxWaitTime, speed, isRandom)

 private:
  void CpnEnable() override;
  void CpnDisable() override;
  Task<> Wander(int run);
  size_t NextWaypoint() const;
  Vec2 Waypoint(size_t index) const { return root->children()[index]->LocalPosition(); }

  size_t curindex = 0;
  int run_ = 0;  // ends the wandering of an earlier showing
};
REGISTER(IdleRoleMove);

namespace {

constexpr float kRepelSeconds = 0.6f;

// Returns the length of the animation.
float Play(Object& figure, std::string_view animation, bool loop) {
  auto* animated = figure.FindBelow<engine::Animated>();
  return animated && animated->Play(animation, loop) ? animated->Length(animation) : 0;
}

Task<> WalkTo(Object& figure, float x, float seconds) {
  return engine::TweenMove(figure, {x, figure.LocalPosition().y}, seconds, {.ease = engine::Ease::Linear})
      .Wait();
}

}  // namespace

Task<> UIPatrolActorShow::Run() {
  enmey->SetActive(false);
  co_await hero->LoadRoleUIModelASync(Global<Heroes>().GetBattleRole());
  Play(hero->object(), "walk", true);
  co_await WalkTo(hero->object(), leftEnd->LocalPosition().x, heroMoveTime);
  while (true) {
    Play(hero->object(), "idle", true);
    co_await StrikeOneEnemy();
  }
}

Task<> UIPatrolActorShow::StrikeOneEnemy() {
  enmey->SetLocalPosition(rightStart->LocalPosition());
  enmey->SetActive(true);
  Play(*enmey, "walk", true);
  const float near = rightEnd->LocalPosition().x;
  co_await WalkTo(*enmey, near, (rightStart->LocalPosition().x - near) / speed);

  Play(hero->object(), "atk", false);
  co_await Delay(AtkTime);
  const float falls = Play(*enmey, "die", false);
  engine::TweenMove(*enmey, enmey->LocalPosition() + Vec2{repelDis, 0}, kRepelSeconds);
  co_await Delay(std::max(falls, kRepelSeconds));
  enmey->SetActive(false);
  Play(hero->object(), "idle", true);
  co_await Delay(nextTime);
}

void IdleRoleMove::CpnEnable() {
  if (root && root->children().size() > 1) Spawn(Wander(run_));
}

void IdleRoleMove::CpnDisable() {
  ++run_;
  engine::KillTweens(object());
}

size_t IdleRoleMove::NextWaypoint() const {
  const size_t count = root->children().size();
  const size_t step = isRandom ? 1 + size_t(App::Current().show.Below(int(count) - 1)) : 1;
  return (curindex + step) % count;
}

Task<> IdleRoleMove::Wander(int run) {
  object().SetLocalPosition(Waypoint(curindex));
  while (run == run_) {
    Play(object(), "idle", true);
    co_await Delay(App::Current().show.Range(minWaitTime, maxWaitTime));
    if (run != run_) co_return;
    const Vec2 from = Waypoint(curindex);
    curindex = NextWaypoint();
    const Vec2 to = Waypoint(curindex);
    object().SetTurned(from.x > to.x ? 0 : 180);
    Play(object(), "walk", true);
    co_await engine::TweenMove(object(), to, (to - from).Length() / speed, {.ease = engine::Ease::Linear})
        .Wait();
  }
}
