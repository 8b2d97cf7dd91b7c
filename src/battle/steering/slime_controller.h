#pragma once
// Unused: only the soft stick has it, which no scene has.
// The blob of the soft stick: a grid of vertices that stretches towards its target while it is pulled, and
// relaxes to its rest shape afterwards. Its own y axis points at the finger.
#include <array>

#include "engine/render/painter.h"
#include "framework/objects/component_base.h"

class SlimeController : public GameComponent {
 public:
  static constexpr int Subdivisions = 8;  // cells on each side
  static constexpr int SubLinedivision = Subdivisions + 1;
  static constexpr float SlimeSize = 64;  // half of a side

  static size_t GetIndex(int y, int x) { return size_t(x + SubLinedivision * y); }
  Vec2 Vertex(int y, int x) const { return mNowVectors[GetIndex(y, x)]; }  // row 0 is the top

  void Setup();  // the rest shape, hidden
  void SetVisible(bool visible);
  void SmoothingFilter();  // one step of the soft body

  void FadeInAnim();  // squashes and settles
  void FadeOutAnim();
  void CrushAnim();  // a splat with six lobes
  void ButtonAnim(float rate);
  void OnFadeOutAnim(Vec2 toPos, Vec2 fromPos);

  float TargetY = 0;  // where the top centre vertex is pulled to; 0: released
  engine::Sprite sprite;
  DESCRIBE(sprite)

 private:
  void PhysicsStep() override { SmoothingFilter(); }
  void Draw(engine::Painter& painter) override;
  engine::TweenHandle Scale(float from, float to, float seconds, engine::Ease ease);
  template <class F>
  void Bulge(F distance);

  using Grid = std::array<Vec2, SubLinedivision * SubLinedivision>;
  Grid mFirstVectors, mNowVectors;
  std::vector<engine::Vertex> vertices_;
  std::vector<uint16_t> triangles_;
  engine::TweenHandle scale_, fade_;
  float dt = 0;  // how much of the rest shape one step mixes in
};
