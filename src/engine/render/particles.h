#pragma once
// A particle emitter: sparks, smoke, coins. Each particle is a pure function of its index and the time, so
// nothing is simulated off screen and any time can be set.
#include "engine/core/curve.h"
#include "engine/render/sprite_renderer.h"

namespace engine {

class Particles : public Component, public Layered {
 public:
  Sprite sprite{"effect/Glow"};
  float duration = 1;      // seconds of emission
  bool loop = false;       // repeats the emission
  bool plays = true;       // starts when it is enabled
  bool real_time = false;  // also while the game pauses
  float rate = 20;         // particles a second
  int burst = 0;           // at once, when it begins
  Vec2 life{0.5f, 1};      // seconds, least and most
  Vec2 speed{1, 2};        // units a second, least and most
  float direction = 90;    // degrees; 90 is up
  float spread = 360;      // degrees in all
  float radius = 0;        // of the disc in which they spawn
  Vec2 gravity;            // units a second, each second
  Vec2 size{0.1f, 0.2f};   // height, least and most
  Curve grows;             // factor of the size over its life, 0 to 1
  Vec2 turn;               // degrees a second, least and most
  Color color, last_color{255, 255, 255, 0};

  void Play();                  // from the beginning
  void Stop(bool now = false);  // stops emitting; `now` also removes live particles
  bool Playing() const;         // it emits, or particles are alive
  float Time() const { return float(time_); }
  void SetTime(float seconds) { time_ = seconds; }    // running or not
  float Length() const { return duration + life.y; }  // until the last one of a round is gone
  void Draw(Painter& painter) override;
  DESCRIBE(sorting, order, sprite, duration, loop, plays, real_time, rate, burst, life, speed, direction,
           spread, radius, gravity, size, grows, turn, color, last_color)

 private:
  void OnEnable() override;
  void Update() override;
  double time_ = 0, stopped_ = -1;  // when it was stopped; -1: it was not
  bool runs_ = false;
  uint64_t seed_ = 0;
};

}  // namespace engine
