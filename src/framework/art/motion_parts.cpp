/*
 * Moves scenery: it pulses a scale, shifts a position, walks an object along points, and switches
 * motion off far from the camera. The pulse and the shift are worked out from a fixed base in each
 * late update, so rounding does not add up. The walk is a chain of tweens, where the end of one
 * leg can start the next.
 */
#include "framework/art/motion_parts.h"

#include "engine/render/screen.h"
#include "engine/render/skeleton.h"

REGISTER(ScaleObject);
REGISTER(SceneTweenObject);
REGISTER(SceneMotionObject);
REGISTER(CheckAnimationEnable);

namespace {
constexpr float kPulseSpeed = 10;  // radians a second
constexpr float kSwingWrap = 10;   // a whole number of swings
}  // namespace

void ScaleObject::SetScale(float size) {
  originSize = {size, size};
  object().SetLocalScale(originSize);
}
void ScaleObject::SetScaleTip(bool tip) {
  phase_ = 0;
  Anim = tip;
}
void ScaleObject::LateUpdate() {
  phase_ = Anim ? phase_ + Now().real_step * kPulseSpeed : 0;
  // The negative half of the sine is cut off, so a pulse of about 0.31 s is followed by an equally
  // long rest at scale 1.
  object().SetLocalScale(Anim ? Lerp(Vec2{1, 1}, ToScale, std::max(0.0f, std::sin(phase_))) : originSize);
}

void SceneTweenObject::CpnStart() {
  // One swing is 2 units long, so the start falls anywhere within it and objects do not move in
  // step.
  if (tweenType == SceneTweenType::PingPong) tweenValue = App::Current().show.Range(0.0f, 2.0f);
  CallAfter(1, [this] { originalPos = object().LocalPosition(); });
}
void SceneTweenObject::LateUpdate() {
  // Nothing moves until the delayed call has stored the base position.
  if (!originalPos) return;
  tweenValue += Now().step * speed;
  const bool swings = tweenType == SceneTweenType::PingPong;
  // Ten units are five whole swings, so the wrap causes no jump.
  if (swings && tweenValue >= kSwingWrap) tweenValue -= kSwingWrap;
  if (!swings && std::abs(tweenValue) > range) tweenValue = 0;
  const float offset = swings ? range * std::sin(tweenValue * engine::kPi) : tweenValue;
  object().SetLocalPosition(*originalPos +
                            (Dir == SceneTweenDir::horizontal ? Vec2{offset, 0} : Vec2{0, offset}));
}

void SceneMotionObject::CpnStart() {
  // The points are converted once, so moving the nodes later does not change the path. The object
  // must have a parent.
  const engine::Transform2D to_parent = object().parent()->World().Inverse();
  for (auto& node : pathNodes) paths.push_back(to_parent * node->Position());
  if (paths.empty()) return;
  // A closed loop goes before a wait time, and a wait time before the loop count.
  if (closedLoop)
    Appear();
  else if (WaitTime != Vec2{})
    ForwardPath();
  else
    Walk(true, {.times = loopCount, .back_and_forth = backAndForth});
}
engine::TweenHandle& SceneMotionObject::Walk(bool forward, engine::TweenOptions options) {
  // The old tween has to end first, or two would move the object at once.
  ClearTween();
  std::vector<Vec2> points = paths;
  if (!forward) std::ranges::reverse(points);
  options.ease = easeType;
  // The time covers the whole path: four points at 1 s each take 4 s.
  tween_ = TweenPath(object(), std::move(points), PerTime * float(paths.size()), options);
  AutoKillTweener(tween_);
  return tween_;
}
void SceneMotionObject::Appear() {
  Walk(true, {}).Done([this] { Back(); });
}
void SceneMotionObject::Back() {
  ClearTween();
  tween_ = TweenMove(object(), paths.front(), BackTime, {.ease = easeType}).Done([this] { Appear(); });
  AutoKillTweener(tween_);
}
void SceneMotionObject::Patrol(bool forward) {
  PlaySpineAnim(MoveAnimName);
  Walk(forward, {}).Done([this, forward] {
    PlaySpineAnim(IdleAnimName);
    const float rest = App::Current().show.Range(WaitTime.x, WaitTime.y);
    CallAfter(rest, [this, forward] { Patrol(!forward); });
  });
}
void SceneMotionObject::PlaySpineAnim(const std::string& anim) {
  if (spineCtrl && !anim.empty()) spineCtrl->PlayLoop(anim);
}

void CheckAnimationEnable::CpnStart() {
  const int32_t seconds = App::Current().show.Range(3, 4);  // spreads the checks of many objects
  SchedulerTrigger(float(seconds), [this](float) { Check(); }, 0);
}
void CheckAnimationEnable::Check() {
  auto* skeleton = object().FindBelow<engine::Skeleton>();
  auto* camera = App::State<engine::Screen>().TheCamera();
  // Without a skeleton the SceneTweenObject is not paused either.
  if (!skeleton || !camera) return;
  const bool near = (camera->object().Position() - object().Position()).LengthSquared() < checkDis * checkDis;
  skeleton->SetEnabled(near);
  if (auto* mover = object().FindBelow<SceneTweenObject>()) mover->SetEnabled(near);
}
