#pragma once
// Unused: no template of the game has it, and no code calls it.
// Mirrors a figure so that it faces the way it moves, or a point. An idle figure turns now and then.
#include "battle/core/ticker.h"
#include "framework/base.h"

class AutoFlip : public Component {
 public:
  int32_t InitDir = 1;  // 1: the art faces right
  bool IsStop = false;
  Vec2 Sensitivity{0.15f, 0.4f};         // the seconds between two checks lie in this range
  Vec2 FlipFrequency{1, 7};              // and those between two idle turns; 0: it never turns idly
  std::vector<Ref<Object>> NotFlipList;  // children that keep their orientation
  Ref<Object> noFlipRoot;

  void SetOriginalSize(float size, int32_t dir);
  void IsLock(bool lock) { lockFlip = lock; }
  void SetTarget(Vec2 target) { Target = target; }  // zero: none
  void SetFlip(Vec2 target);                        // faces it at once
  DESCRIBE(InitDir, IsStop, Sensitivity, FlipFrequency, NotFlipList, noFlipRoot)

 private:
  void OnStart() override;
  void Update() override;
  void SlowUpdate();
  void Face(bool right);

  Ticker check_;
  Vec2 Target;
  float tempX = 0;     // at the last check
  float tempFlip = 1;  // the horizontal scale for which NotFlipList is laid out
  double nextTime = 0;
  float ActorOriginalSize = 1;
  bool lockFlip = false;
};
