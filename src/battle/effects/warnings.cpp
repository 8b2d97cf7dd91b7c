/*
 * Grows, turns and draws the marks on the ground. Grow runs a tween that hands each size to
 * ShowSize, which a shape can override to fill in its own way; when the tween is done, a circle
 * reports the hit and may go back to the pool. Circles count themselves in the BattleEntityPool as
 * they are enabled and disabled, and LoadWarning reads that count to refuse some. Directed
 * warnings turn towards their target on each update, while SectorShape rebuilds its mesh whenever
 * it is drawn.
 */
#include "battle/effects/warnings.h"

#include "battle/battle.h"
#include "battle/units/wall.h"
#include "engine/render/painter.h"
#include "framework/constants.h"
#include "util/random.h"

REGISTER(CircleWarning);
REGISTER(RectWarning);
REGISTER(SectorWarning);
REGISTER(SectorShape);

namespace {

constexpr float kFirstSize = 0.01f;

void CountCircles(int32_t more) {
  if (BattleEntityPool* pool = BattleEntityPool::Instance()) pool->CircleWarningCount += more;
}

// From half the limit on, every second circle is left out.
bool TooManyCircles() {
  const BattleEntityPool* pool = BattleEntityPool::Instance();
  const int32_t count = pool ? pool->CircleWarningCount : 0;
  if (count >= CircleWarning::CircleWarningMax) return true;
  // This is left to chance: with a limit of 40, requests at 20 to 39 circles are refused about
  // half the time, and from 40 on without exception.
  return count >= CircleWarning::CircleWarningMax / 2 && Utils::Probability(1, 2, App::Current().show);
}

}  // namespace

void Warning::Hold(bool on) {
  if (std::exchange(held_, on) != on) curTween.Pause(on);
}

engine::TweenHandle Warning::Grow(float time) {
  // Two tweens would fight over the size, so the old one goes first. The hold is cleared with it,
  // or the next Hold(true) would see no change and leave the new tween running.
  curTween.Kill();
  held_ = false;
  ShowSize(kFirstSize);
  curTween = engine::Tween(*this, kFirstSize, ToSize, time, [this](float size) { ShowSize(size); });
  return curTween;
}

void Warning::Draw(engine::Painter& painter) {
  const Ref<Battle> battle = Battle::Instance();
  const bool behind_wall = battle && battle->wall && object().Position().y < battle->wall->WPosition().y;
  painter.Sort((behind_wall ? yard : field).index, 0);
}

// ---- Circles

void CircleWarning::LoadWarning(Owner owner, std::function<void(CircleWarning*)> callback, bool forceCreate) {
  // Callers have to check the pointer, since null can also come later from the second handler
  // below.
  if (!forceCreate && TooManyCircles()) return callback(nullptr);
  BattleEntityPool::Get<CircleWarning>(
      Const::ResName::WarningCircle, EntityType::Effect, std::move(owner),
      [callback](CircleWarning& circle) { callback(&circle); }, [callback] { callback(nullptr); });
}

void CircleWarning::StartWarningAnim(float time, std::function<void()> CallBack, bool overDelete) {
  Grow(time).Done([this, CallBack, overDelete] {
    // Called before Clear, so the callback still finds the circle in its place.
    if (CallBack) CallBack();
    if (overDelete) Clear();
  });
}

void CircleWarning::StartWarning(float time, bool overDelete) {
  ShowSize(ToSize);
  if (overDelete) CallAfter(time, [this] { Clear(); });
}

void CircleWarning::OnEnable() {
  Warning::OnEnable();
  CountCircles(1);
}
void CircleWarning::OnDisable() { CountCircles(-1); }

// ---- Rectangles and sectors

void DirectedWarning::SetTarget(Object* newTarget, float seconds) {
  target = newTarget;
  lockTime = seconds;
  curLockTime = 0;
}

void DirectedWarning::CustomUpdate(float elapsed) {
  // Leaving before the clock advances means that a hold does not use up the lock time. Once that
  // time is over, the last angle stays.
  if (!target || held_) return;
  curLockTime += elapsed;
  if (lockTime > 0 && curLockTime > lockTime) return;
  object().SetLocalAngle(engine::AngleOf((target->Position() - object().Position()).Normalized()));
}

void SectorWarning::SetWarningInfo(float diameter, float angle) {
  object().SetLocalScale(diameter);
  for (SectorShape* shape : object().AllBelow<SectorShape>()) shape->opening = angle;
}

void SectorShape::Draw(engine::Painter& painter) {
  constexpr int kSlices = 48;
  constexpr float kRadius = 0.5f;
  constexpr float kEdge = 0.07f;  // in the world
  vertices_.assign(1, {{}, {}, color});
  indices_.clear();
  for (int i = 0; i <= kSlices; ++i) {
    // An opening of 90 runs from -45 to 45 degrees. Vertex 0 is the centre, so rim point i is
    // vertex i + 1.
    const float degrees = opening * (float(i) / kSlices - 0.5f);
    vertices_.push_back({engine::Direction(degrees) * kRadius, {}, rim});
    if (i > 0) indices_.insert(indices_.end(), {0, uint16_t(i), uint16_t(i + 1)});
  }
  // The line keeps its width in the world: at scale 4 the radius is 2, and the inner border lies
  // at 1 - 0.07 / 2 = 0.965 of it. A shape with a radius below kEdge gets 0, so the line reaches
  // the centre and nothing is divided by zero.
  const float within = std::max(0.0f, 1 - kEdge / std::max(kRadius * object().Scale().x, kEdge));
  for (int i = 0; edge.a > 0 && i <= kSlices; ++i) {
    // Copied, because the push_back below may move the vertices. Each step adds an outer and an
    // inner point and joins them to the previous pair with two triangles.
    const Vec2 at = vertices_[size_t(i + 1)].at;
    const auto next = uint16_t(vertices_.size());
    vertices_.push_back({at, {}, edge});
    vertices_.push_back({at * within, {}, edge});
    if (i > 0)
      indices_.insert(indices_.end(), {uint16_t(next - 2), uint16_t(next - 1), next, next, uint16_t(next - 1),
                                       uint16_t(next + 1)});
  }
  Sort(painter);
  painter.Mesh({}, vertices_, indices_);
}
