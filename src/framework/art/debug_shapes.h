#pragma once
// Unused: no template of the game has it, and no code calls it.
// Overlays for laying out a scene: attack areas that show while the A key is held, and the points of a path.
#include "engine/render/painter.h"
#include "framework/objects/component_base.h"

// Pressing A logs whether `attacked` stands in the area.
class AreaPreview : public ComponentBase {
 public:
  Ref<Object> attacked;
  DESCRIBE(attacked)

 private:
  virtual std::vector<Vec2> Outline() const = 0;  // a fan around its first point, in the object's space
  virtual void Judge() const = 0;
  void Update() override;
  void Draw(engine::Painter& painter) override;
};

// A rectangle to the object's left.
class DrawRectangDetect : public AreaPreview {
 public:
  static bool RectAttackJubge(const Object& attacker, const Object& attacked, float forwardDistance,
                              float rightDistance);
  DESCRIBE_MORE(AreaPreview)

 private:
  std::vector<Vec2> Outline() const override;
  void Judge() const override;
};

// A sector around the object's up axis.
class SectorDetect : public AreaPreview {
 public:
  static bool UmbrellaAttact(const Object& attacker, const Object& attacked, float angle, float radius);
  DESCRIBE_MORE(AreaPreview)

 private:
  std::vector<Vec2> Outline() const override;
  void Judge() const override;
};

// Marks the points and joins them, in builds with the GM switch.
class PathDebug : public ComponentBase {
 public:
  std::vector<Ref<Object>> pathNodes;
  DESCRIBE(pathNodes)

 private:
  void Draw(engine::Painter& painter) override;
};
