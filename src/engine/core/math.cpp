#include "engine/core/math.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/text.h"

namespace engine {
namespace {

template <size_t N>
void ReadNumbers(std::string_view s, float* (&&to)[N], const char* form) {
  auto parts = Split(s, ',');
  bool good = parts.size() == N;
  for (size_t i = 0; good && i < N; ++i) good = Parse(parts[i], *to[i]);
  if (!good) throw std::runtime_error("'" + std::string(s) + "' is not " + form);
}

}  // namespace

void Vec2::FromText(std::string_view s) { ReadNumbers(s, {&x, &y}, "x,y"); }
std::string Vec2::ToText() const { return engine::ToText(x) + "," + engine::ToText(y); }
void Vec3::FromText(std::string_view s) { ReadNumbers(s, {&x, &y, &z}, "x,y,z"); }
std::string Vec3::ToText() const {
  return engine::ToText(x) + "," + engine::ToText(y) + "," + engine::ToText(z);
}

void Color::FromText(std::string_view s) {
  uint32_t v = 0;
  auto [end, bad] = std::from_chars(s.data() + !s.empty(), s.data() + s.size(), v, 16);
  if (!s.starts_with('#') || (s.size() != 7 && s.size() != 9) || bad != std::errc() ||
      end != s.data() + s.size())
    throw std::runtime_error("'" + std::string(s) + "' is not #rrggbb or #rrggbbaa");
  if (s.size() == 7) v = v << 8 | 255;
  *this = {uint8_t(v >> 24), uint8_t(v >> 16), uint8_t(v >> 8), uint8_t(v)};
}
std::string Color::ToText() const {
  static const char* digits = "0123456789abcdef";
  std::string out = "#";
  for (uint8_t c : {r, g, b, a}) out += {digits[c >> 4], digits[c & 15]};
  if (a == 255) out.resize(7);
  return out;
}
Color Color::Faded(float alpha) const {
  return {r, g, b, uint8_t(std::clamp(alpha, 0.0f, 1.0f) * 255 + 0.5f)};
}
Color Lerp(Color a, Color b, float t) {
  auto mix = [t](uint8_t x, uint8_t y) {
    return uint8_t(std::clamp(Lerp(float(x), float(y), t) + 0.5f, 0.0f, 255.0f));
  };
  return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

Transform2D Transform2D::Inverse() const {
  float area = Cross(right, up);
  if (std::abs(area) < 1e-12f) return {{}, {}, {}};
  Transform2D p;
  p.right = Vec2{up.y, -right.y} / area;
  p.up = Vec2{-up.x, right.x} / area;
  p.origin = -p.Turn(origin);
  return p;
}

float Approach(float now, float to, float& speed, float time, float seconds) {
  const float pull = 2 / std::max(time, 1e-4f), way = now - to;
  const float push = (speed + pull * way) * seconds, fade = std::exp(-pull * seconds);
  const float left = (way + push) * fade;
  speed = (speed - pull * push) * fade;
  if (left * way > 0) return to + left;
  speed = 0;
  return to;
}

}  // namespace engine
