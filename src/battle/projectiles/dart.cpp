/*
 * Flies a projectile in physics steps and draws it ahead of them in between. Launch() sets up the
 * life, FixedStep() makes the true move and counts the life down, and FrameStep() adds the lead
 * and the fade-in. Both steps share last_movement_.
 */
#include "battle/projectiles/dart.h"

#include "framework/art/art_parts.h"
#include "util/random.h"

REGISTER(Dart);

namespace {
constexpr float kJitter = 0.15f;
constexpr float kAppearSeconds = 0.15f;
}  // namespace

void Dart::OnInitPool() {
  DamageCollision::OnInitPool();
  arrived_ = Now().frame;
}

void Dart::Launch(BaseWeapon& weapon, Vec2 direction, const Flight& flight) {
  if (flight.jitter) {
    const Vec2 side{direction.y, -direction.x};
    object().SetPosition(Position() + side * Utils::Fight().Range(-kJitter, kJitter));
  }
  Begin(weapon, flight.sized && modifySize);
  duration = flight.life.value_or(duration);
  // Must precede SetPierce(), which switches the cap off for a dart that hits do not use up.
  FrameAttckCountLimit = flight.onePerFrame;
  SetPierce(flight.hits);
  TurnTo(direction);
  // Otherwise a reused dart would glide by its former life's last step.
  last_movement_ = {};
  const auto* fainter = object().Find<ArtFadeout>();
  full_alpha_ = fainter ? fainter->Factor() : 1;
  shown_for_ = 0;
  Appear(arrived_ == Now().frame ? 0 : kAppearSeconds);
}

void Dart::AppearAtOnce() { Appear(kAppearSeconds); }

void Dart::Appear(float seconds) {
  // Once fully shown, it leaves alpha alone.
  if (shown_for_ > kAppearSeconds) return;
  shown_for_ += seconds;
  object().alpha = std::min(shown_for_ / kAppearSeconds, 1.0f) * full_alpha_;
}

void Dart::TurnTo(Vec2 direction) {
  // The length is kept, so a direction not of length 1 changes the speed in Movement().
  Dir = direction;
  object().PointRight(direction);
}

void Dart::FixedStep(float seconds) {
  // The true position must be back before the move, or the lead would become real distance.
  Glide({});
  duration -= seconds;
  last_movement_ = Movement(seconds);
  object().SetLocalPosition(object().LocalPosition() + last_movement_);
  if (duration < 0) return DestoryThis();
  Flying(seconds);
}

// Frames fall between the physics steps. Without the glide a fast shot would visibly stutter.
void Dart::FrameStep(float seconds) {
  // Halfway between two steps, a last movement of 0.4 shows it 0.2 ahead.
  Glide(last_movement_ * float((Now().game - Now().physics) / engine::Clock::kPhysicsStep));
  Appear(seconds);
  DamageCollision::FrameStep(seconds);
}
