#pragma once
// Unused: no template of the game has it, and no code calls it.
// Components that artists put on scenery to make it move: a pulse, a bob, a walk along a path.
#include "framework/art/spine_animation.h"
#include "framework/objects/component_base.h"

// Pulses between its own size and `ToScale` while `Anim` is set.
class ScaleObject : public GameComponent {
 public:
  void SetScale(float size);
  void SetReverseScale(float size) { SetScale(1 / size); }
  void SetScaleTip(bool tip);

  bool Anim = false;
  Vec2 ToScale{1.5f, 1.5f}, originSize{1, 1};
  DESCRIBE(Anim, ToScale, originSize)

 private:
  void LateUpdate() override;
  float phase_ = 0;
};

ENUM(SceneTweenType, PingPong, Loop);
ENUM(SceneTweenDir, horizontal, vertical);

// Swings around its position, or drifts away from it and jumps back. It starts after one second.
class SceneTweenObject : public ComponentBase {
 public:
  SceneTweenType tweenType = SceneTweenType::PingPong;
  SceneTweenDir Dir = SceneTweenDir::horizontal;
  float speed = 1, range = 1;
  DESCRIBE(tweenType, Dir, speed, range)

 private:
  void CpnStart() override;
  void LateUpdate() override;
  float tweenValue = 0;
  std::optional<Vec2> originalPos;
};

// Walks along `pathNodes`. A closed loop returns to the start in a straight line; with a `WaitTime` it walks
// to and fro and rests at both ends; otherwise it repeats the path `loopCount` times.
class SceneMotionObject : public ComponentBase {
 public:
  void Appear();
  void Back();
  void ForwardPath() { Patrol(true); }
  void ReversePath() { Patrol(false); }
  void ClearTween() { tween_.Kill(); }
  void PlaySpineAnim(const std::string& anim);

  std::vector<Ref<Object>> pathNodes;
  bool closedLoop = false;
  int32_t loopCount = -1;  // -1: forever
  bool backAndForth = false;
  engine::Ease easeType = engine::Ease::Linear;
  Vec2 WaitTime;       // least and most seconds
  float PerTime = 1;   // seconds for each point
  float BackTime = 1;  // seconds
  Ref<SpineAnimation> spineCtrl;
  std::string MoveAnimName, IdleAnimName;
  DESCRIBE(pathNodes, closedLoop, loopCount, backAndForth, easeType, WaitTime, PerTime, BackTime, spineCtrl,
           MoveAnimName, IdleAnimName)

 private:
  void CpnStart() override;
  void Patrol(bool forward);
  engine::TweenHandle& Walk(bool forward, engine::TweenOptions options);
  std::vector<Vec2> paths;  // in the parent's space
  engine::TweenHandle tween_;
};

// Pauses the skeleton and the SceneTweenObject below it while they are far from the camera.
class CheckAnimationEnable : public ComponentBase {
 public:
  float checkDis = 20;
  DESCRIBE(checkDis)

 private:
  void CpnStart() override;
  void Check();
};
