/*
 * Deforms a grid of 9 by 9 vertices and draws the sprite stretched over it. Setup builds the rest
 * shape and must run first; each physics step then either pulls the grid towards TargetY or mixes
 * it back to rest, and Draw shows the result. The animations work on the object's scale, alpha and
 * position, or push the vertices out once and leave the way back to the steps.
 */
#include "battle/steering/slime_controller.h"

REGISTER(SlimeController);

namespace {

using engine::Ease;

constexpr int kCentreColumn = SlimeController::Subdivisions / 2;
constexpr float kShownAlpha = 150.0f / 255;
constexpr float kRelaxGain = 0.075f;  // added to the weight of the rest shape in each step
constexpr float kMinScale = 0.78f, kMaxScale = 1.33f;

}  // namespace

void SlimeController::Setup() {
  vertices_.clear();
  triangles_.clear();
  for (int y = 0; y < SubLinedivision; ++y) {
    for (int x = 0; x < SubLinedivision; ++x) {
      const Vec2 uv = Vec2{float(x), float(y)} / Subdivisions;
      const size_t here = GetIndex(y, x);
      // The top row is at y = 64 and the bottom row at -64, while uv.y runs from 0 to 1 downwards.
      mFirstVectors[here] = Vec2{2 * uv.x - 1, 1 - 2 * uv.y} * SlimeSize;
      vertices_.push_back({mFirstVectors[here], uv, {}});
      if (x == Subdivisions || y == Subdivisions) continue;
      const size_t below = GetIndex(y + 1, x);
      for (const size_t corner : {below, here, here + 1, below, here + 1, below + 1})
        triangles_.push_back(uint16_t(corner));
    }
  }
  mNowVectors = mFirstVectors;
  SetVisible(false);
}

void SlimeController::SetVisible(bool visible) { object().alpha = visible ? kShownAlpha : 0; }

void SlimeController::SmoothingFilter() {
  const bool pulled = TargetY != 0;
  for (int y = 0; y < SubLinedivision; ++y) {
    for (int x = 0; x < SubLinedivision; ++x) {
      const Vec2 rest = mFirstVectors[GetIndex(y, x)];
      Vec2& now = mNowVectors[GetIndex(y, x)];
      // The top centre vertex counts as distance 1, so it lands exactly on TargetY. With TargetY =
      // 164 it moves by 100, and the vertex two rows below it by 50.
      const float from_tip = std::max(1.0f, std::hypot(float(kCentreColumn - x), float(y)));
      now = pulled ? rest + Vec2{0, (TargetY - SlimeSize) / from_tip} : Lerp(now, rest, dt);
    }
  }
  // A pull restarts the relaxing, so the first step after the release mixes in 0.075 of the rest
  // shape, the next 0.15, and so on.
  if (pulled) dt = 0;
  if (dt < 1) dt += kRelaxGain;
}

void SlimeController::Draw(engine::Painter& painter) {
  for (size_t i = 0; i < vertices_.size(); ++i) vertices_[i].at = mNowVectors[i];
  painter.Mesh(sprite, vertices_, triangles_);
}

engine::TweenHandle SlimeController::Scale(float from, float to, float seconds, Ease ease) {
  // Two running tweens would both write the scale, so the older one has to go.
  scale_.Kill();
  scale_ = engine::Tween(*this, from, to, seconds, [this](float scale) { object().SetLocalScale(scale); },
                         {.ease = ease});
  AutoKillTweener(scale_);
  return scale_;
}

void SlimeController::FadeInAnim() {
  constexpr float kSquashTime = 0.09f, kSettleTime = 0.51f;
  // A fade still running from the last release would go on lowering the alpha that is set next.
  fade_.Kill();
  SetVisible(true);
  object().SetLocalPosition({});
  Scale(1, kMinScale, kSquashTime, Ease::OutQuad).Done([this] {
    Scale(kMinScale, 1, kSettleTime, Ease::OutElastic);
  });
}

void SlimeController::FadeOutAnim() {
  constexpr float kFadeDelay = 0.2f, kFadeTime = 0.3f;
  object().SetLocalPosition({});
  fade_.Kill();
  const auto fade = [this](float share) { object().alpha *= 1 - share; };
  fade_ = engine::Tween(*this, 0, 1, kFadeTime, fade, {.ease = Ease::Linear, .delay = kFadeDelay});
  AutoKillTweener(fade_);
}

// Moves each vertex outwards from its rest position, by a distance that depends on its angle in radians.
// Without a distance it stays where it is.
template <class F>
void SlimeController::Bulge(F distance) {
  // With a weight of 0 the next step leaves the bulge as it is; the later ones smooth it away.
  dt = 0;
  for (size_t i = 0; i < mNowVectors.size(); ++i) {
    Vec2& now = mNowVectors[i];
    if (const std::optional<float> by = distance(std::atan2(now.y, now.x)))
      now = mFirstVectors[i] + now.Normalized() * *by;
  }
}

void SlimeController::CrushAnim() {
  constexpr float kLobes = 6, kSettleTime = 0.5f;
  const float amplitude = App::Current().show.Range(8.0f, 12.0f);
  const float phase = App::Current().show.Range(0.0f, 314.0f);
  object().SetLocalPosition({});
  // This shape lasts only while TargetY is 0, as a pulled step overwrites every vertex.
  Bulge([&](float angle) { return amplitude * std::sin(phase + kLobes * angle); });
  Scale(kMaxScale, 1, kSettleTime, Ease::OutElastic);
}

void SlimeController::ButtonAnim(float rate) {
  constexpr float kWaves = 4, kPhase = 45;
  constexpr float kFrom = -45 * engine::kRadians, kTo = 135 * engine::kRadians;
  scale_.Kill();
  fade_.Kill();
  object().SetLocalPosition({});
  object().SetLocalAngle(0);
  Bulge([&](float angle) -> std::optional<float> {
    if (angle < kFrom || angle > kTo) return std::nullopt;
    // Between 0 and half of the rate.
    return rate * (std::sin(kWaves * angle + kPhase) + 1) / 4;
  });
  SmoothingFilter();
}

void SlimeController::OnFadeOutAnim(Vec2 toPos, Vec2 fromPos) {
  constexpr float kReturnTime = 0.4f;
  object().SetLocalPosition(toPos);
  AutoKillTweener(
      engine::TweenMove(object(), fromPos, kReturnTime, {.ease = Ease::OutElastic, .key = "controllerMove"}));
}
