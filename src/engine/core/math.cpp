/*
 * Converts vectors and colors from and to text, blends colors, inverts 2D transforms and eases a
 * value toward a target. Text of the wrong form throws a runtime_error that quotes it. No state is
 * kept between calls; Approach passes its speed through the caller's variable.
 */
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
  // Numbers are stored as they are parsed, so those before a bad one have already changed.
  for (size_t i = 0; good && i < N; ++i) good = Parse(parts[i], *to[i]);
  if (!good) throw std::runtime_error("'" + std::string(s) + "' is not " + form);
}

struct NamedColor {
  std::string_view name;
  uint32_t rgb;
};
constexpr NamedColor kNamedColors[] = {
    {"black", 0x000000},  {"white", 0xffffff},   {"gray", 0x808080},    {"grey", 0x808080},
    {"silver", 0xc0c0c0}, {"red", 0xff0000},     {"maroon", 0x800000},  {"orange", 0xffa500},
    {"yellow", 0xffff00}, {"olive", 0x808000},   {"lime", 0x00ff00},    {"green", 0x008000},
    {"aqua", 0x00ffff},   {"cyan", 0x00ffff},    {"teal", 0x008080},    {"blue", 0x0000ff},
    {"navy", 0x000080},   {"fuchsia", 0xff00ff}, {"magenta", 0xff00ff}, {"purple", 0x800080},
};

}  // namespace

void Vec2::FromText(std::string_view s) { ReadNumbers(s, {&x, &y}, "x,y"); }
std::string Vec2::ToText() const { return engine::ToText(x) + "," + engine::ToText(y); }
void Vec3::FromText(std::string_view s) { ReadNumbers(s, {&x, &y, &z}, "x,y,z"); }
std::string Vec3::ToText() const {
  return engine::ToText(x) + "," + engine::ToText(y) + "," + engine::ToText(z);
}

void Color::FromText(std::string_view s) {
  std::string digits(s);
  for (auto& named : kNamedColors)
    if (named.name == s)
      digits = Color{uint8_t(named.rgb >> 16), uint8_t(named.rgb >> 8), uint8_t(named.rgb)}.ToText();
  // Runs from the back so that the positions still to come do not shift: #f80 becomes #f800,
  // #f8800, then #ff8800.
  if (digits.size() == 4 || digits.size() == 5)  // one digit stands for two
    for (size_t i = digits.size(); --i > 0;) digits.insert(i, 1, digits[i]);
  uint32_t v = 0;
  // Skips the '#', but stays within the bounds of an empty string.
  auto [end, bad] = std::from_chars(digits.data() + !digits.empty(), digits.data() + digits.size(), v, 16);
  if (!digits.starts_with('#') || (digits.size() != 7 && digits.size() != 9) || bad != std::errc() ||
      end != digits.data() + digits.size())
    throw std::runtime_error("'" + std::string(s) + "' is not #rrggbb or #rrggbbaa");
  // Six digits mean opaque: ff8800 becomes ff8800ff.
  if (digits.size() == 7) v = v << 8 | 255;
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
  // Adding 0.5 rounds to the nearest step: 0.5 gives 128.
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
  // Axes that are nearly parallel or zero have no inverse; the result is then all zero instead of
  // a division by almost nothing.
  if (std::abs(area) < 1e-12f) return {{}, {}, {}};
  Transform2D p;
  p.right = Vec2{up.y, -right.y} / area;
  p.up = Vec2{-up.x, right.x} / area;
  // Comes last because it uses the two axes set above.
  p.origin = -p.Turn(origin);
  return p;
}

// A critically damped spring, solved exactly for the step, so the path hardly depends on the frame
// rate. From 0 to 10 with speed 0, time 1 and seconds 0.5: pull is 2, push -10, fade 0.368 and
// left -3.68 - 3.68 = -7.36, so it returns 2.64 with speed 7.36.
float Approach(float now, float to, float& speed, float time, float seconds) {
  const float pull = 2 / std::max(time, 1e-4f), offset = now - to;
  const float push = (speed + pull * offset) * seconds, fade = std::exp(-pull * seconds);
  const float left = (offset + push) * fade;
  speed = (speed - pull * push) * fade;
  // A changed sign means the target was passed, so the value stops there instead of swinging back.
  if (left * offset > 0) return to + left;
  speed = 0;
  return to;
}

}  // namespace engine
