#pragma once
// Marks on the ground that show where an attack will land. The outer shape shows the whole area, the inner
// one grows to fill it until the hit comes. At scale 1 a circle or sector is 1 across, a rectangle 1 by 1.
#include "battle/effects/effect.h"
#include "engine/render/painter.h"
#include "engine/render/screen.h"

class Warning : public Effect {
 public:
  Ref<Object> OutsideSp;
  Ref<Object> InsideSp;
  float ToSize = 1;  // the inner shape's full scale
  // Where it is drawn: around a spot before the wall, so that it ends there, or behind it, at the heroes'
  // feet.
  engine::SortingLayer field, yard;
  void Hold(bool on);  // whoever it announces has to wait
  DESCRIBE_MORE(Effect, OutsideSp, InsideSp, ToSize, field, yard)

 protected:
  bool held_ = false;
  engine::TweenHandle Grow(float time);  // replaces a running growth
  virtual void ShowSize(float size) { InsideSp->SetLocalScale(size); }

 private:
  void Draw(engine::Painter& painter) override;

  engine::TweenHandle curTween;
};

class CircleWarning : public Warning {
 public:
  static constexpr int32_t CircleWarningMax = 40;

  // Takes one from the pool. Unless forced, crowded circles are refused: the callback then gets null at once.
  static void LoadWarning(Owner owner, std::function<void(CircleWarning*)> callback,
                          bool forceCreate = false);
  // With `overDelete` it returns to the pool after the time.
  void StartWarningAnim(float time, std::function<void()> CallBack, bool overDelete);
  void StartWarning(float time, bool overDelete);  // full at once, for fixed hazards
  DESCRIBE_MORE(Warning)

 private:
  void OnEnable() override;
  void OnDisable() override;
};

// A warning that points along its x axis and can turn towards a target. Whoever shows it removes it.
class DirectedWarning : public Warning {
 public:
  void SetTarget(Object* target, float lockTime);  // follows for so long; 0: for ever
  void StartWarningAnim(float time) { Grow(time); }
  void CustomUpdate(float elapsed) override;
  DESCRIBE_MORE(Warning)

 private:
  Ref<Object> target;
  float lockTime = 0;
  float curLockTime = 0;
};

class RectWarning : public DirectedWarning {
  void ShowSize(float size) override { InsideSp->SetLocalScale({size, ToSize}); }
  DESCRIBE_MORE(DirectedWarning)
};

class SectorWarning : public DirectedWarning {
 public:
  void SetWarningInfo(float diameter, float angle);
  DESCRIBE_MORE(DirectedWarning)
};

// A plain-coloured sector of diameter 1 around the x axis; 360 degrees make a disc.
class SectorShape : public Component, public engine::Layered {
 public:
  float opening = 360;  // degrees
  Color color;          // in the middle
  Color rim;
  Color edge{0, 0, 0, 0};  // of a line along the rim, as thin for a large shape as for a small one
  void Draw(engine::Painter& painter) override;
  DESCRIBE(sorting, order, opening, color, rim, edge)

 private:
  std::vector<engine::Vertex> vertices_;  // kept for their memory
  std::vector<uint16_t> indices_;
};
