#pragma once
// Unused: nothing in the game derives from it.
// Base of battle entities that are drawn by a skeleton but do not fight: it plays an animation per act, faces
// left or right, and answers a hit with a red tint and a shake.
#include "battle/core/actor_entity.h"
#include "engine/render/skeleton.h"

class SkeletonBase : public ActorEntity {
 public:
  enum class ActType { idle, walk, run, die, atk1, atk2, atk3, skill };

  StringList animNames{"dj", "zou", "pao", "sw", "gj1", "gj2", "gj3", "zz"};  // by act
  Ref<engine::Skeleton> SpineAnim;
  Color defaultColor;
  float ScaleX = 0.5f;  // of the art when it faces right
  bool isDead = false;
  bool isDelete = false;

  ActType ActionType() const { return curAct; }
  void SetActionType(ActType act);               // all loop but `die`
  bool IsPlaying() const { return _isPlaying; }  // until the first round of an act other than `idle` is over
  bool IsAnimationComplete() const { return !SpineAnim || SpineAnim->Done(); }

  bool IsFaceLeft() const { return Left; }
  void ToLeft() { Face(true); }
  void ToRight() { Face(false); }

  void HurtShake();
  void TweenColor(Color toColor, float useTime);  // there and back, `useTime` each way
  void FadeToColor(Color toColor, float useTime, std::function<void()> callback = {});
  void OnDead();
  DESCRIBE_MORE(ActorEntity, animNames, SpineAnim, defaultColor, ScaleX)

 protected:
  void OnDisable() override;

 private:
  void Face(bool left);
  void OnSpineAnimComplete(const std::string& name);
  ActType curAct = ActType::idle;
  bool _isPlaying = false;
  bool Left = false;
};
