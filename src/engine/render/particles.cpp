/*
 * Recomputes an emitter's particles on every draw from a seed, their numbers and a clock, and
 * stores none of them. Play resets the clock and takes a new seed, Update moves the clock on while
 * Playing holds, and Draw builds two triangles for each particle alive at that time. Stop marks
 * the time after which none are born, so the live ones run out unless they are removed at once.
 */
#include "engine/render/particles.h"

#include <algorithm>

namespace engine {
namespace {
struct Sparks {  // kept for the next ones
  std::vector<Vertex> vertices;
  std::vector<uint16_t> indices;
};
}  // namespace

void Particles::OnEnable() {
  if (plays) Play();
}
void Particles::Play() {
  time_ = 0;
  stopped_ = -1;
  runs_ = true;
  seed_ = App::Current().show.Next();
}
void Particles::Stop(bool now) {
  // Only the first call counts: a later one must not move the end of emission.
  if (stopped_ < 0) stopped_ = time_;
  if (now) runs_ = false;
}
bool Particles::Playing() const {
  if (!runs_) return false;
  // A loop that was not stopped ends "now", so it goes on. With a duration of 1 and lives up to 1,
  // a single round plays until 2; stopped at 0.3, until 1.3.
  double ends = stopped_ >= 0 ? stopped_ : loop ? time_ : duration;
  return time_ <= ends + life.y;
}
void Particles::Update() {
  if (Playing()) time_ += real_time ? Now().real_step : Now().step;
}

void Particles::Draw(Painter& painter) {
  if (!runs_) return;
  auto& w = App::State<Sparks>();
  w.vertices.clear();
  w.indices.clear();
  const Vec2 natural = Painter::SizeOf(sprite);
  const float shape = natural.y > 0 ? natural.x / natural.y : 1;

  auto draw = [&](uint64_t number, double born) {
    // A particle gets the same dice in each frame, so the order of the calls below is part of its
    // look.
    Random dice{seed_ + number * 0x9e3779b97f4a7c15};
    const float lasts = dice.Range(life.x, life.y), age = float(time_ - born);
    // Indices have 16 bits; four more corners after 65000 still fit.
    if (age < 0 || age >= lasts || w.vertices.size() > 65000) return;
    const float share = age / lasts;
    const Vec2 heading = Direction(direction + dice.Range(-spread / 2, spread / 2));
    // The root spreads them evenly: a quarter of them falls within half the radius, which is a
    // quarter of the disc.
    const Vec2 start = Direction(dice.Range(0.0f, 360.0f)) * (radius * std::sqrt(dice.Range(0.0f, 1.0f)));
    const Vec2 at = start + heading * (dice.Range(speed.x, speed.y) * age) + gravity * (age * age / 2);
    const float high = dice.Range(size.x, size.y) * (grows ? grows.At(share) : 1);
    const float spin = dice.Range(turn.x, turn.y);
    const Vec2 up = Direction(90 + spin * age) * (high / 2), right = Vec2{up.y, -up.x} * shape;
    const Color tone = Lerp(color, last_color, share);
    const auto first = uint16_t(w.vertices.size());
    w.vertices.push_back({at - right + up, {0, 0}, tone});
    w.vertices.push_back({at + right + up, {1, 0}, tone});
    w.vertices.push_back({at + right - up, {1, 1}, tone});
    w.vertices.push_back({at - right - up, {0, 1}, tone});
    for (int corner : {0, 1, 2, 0, 2, 3}) w.indices.push_back(uint16_t(first + corner));
  };

  // Those born within the last life, round by round.
  const double round = std::max(0.01f, duration), ends = stopped_ >= 0 ? stopped_ : loop ? time_ : round;
  const double since = std::max(0.0, time_ - life.y), until = std::min(time_, ends);
  // Numbers run on through the rounds: with 30 a round and a burst of 5, round 2 starts at 70.
  const auto each = uint64_t(std::clamp(rate, 0.0f, 5000.0f) * round),
             in_round = each + uint64_t(std::max(0, burst));
  for (auto r = uint64_t(since / round); double(r) * round <= until; ++r) {
    const double begins = double(r) * round;
    if (!loop && r > 0) break;
    for (uint64_t i = 0; i < uint64_t(std::max(0, burst)); ++i) draw(r * in_round + i, begins);
    // Skips those surely dead: with 20 a round of 1 second, since 1.5 and begins 1, it starts at
    // 10, born at 1.5.
    auto i = uint64_t(std::max(0.0, since - begins) / round * double(each));
    for (; i < each; ++i) {
      const double born = begins + double(i) * round / double(each);
      if (born > until) break;
      draw(r * in_round + uint64_t(std::max(0, burst)) + i, born);
    }
  }
  if (w.vertices.empty()) return;
  Sort(painter);
  painter.Mesh(sprite, w.vertices, w.indices);
}

REGISTER(Particles);

}  // namespace engine
