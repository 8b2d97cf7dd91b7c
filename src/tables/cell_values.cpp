/*
 * Converts table cells between text and values under two policies. The FromText methods of the
 * column types accept bad input and put 0 or a limit in its place, while the parsers in
 * DataTableExtension share Components, which throws on the first missing or malformed piece.
 */
#include "tables/cell_values.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/core/text.h"

namespace {

// 2^63 is exact as a double, unlike INT64_MAX; casting a double at or beyond it would be
// undefined.
constexpr double kInt64Limit = 0x1p63;
// Must match bint::kScale: 10000 has four zeros.
constexpr int kScaleDigits = 4;
constexpr uint32_t kFullChannel = 255;

std::invalid_argument Malformed(std::string_view cell) {
  return std::invalid_argument("malformed table cell '" + std::string(cell) + "'");
}

template <class T, size_t count>
std::array<T, count> Components(std::string_view cell) {
  const auto pieces = engine::Split(cell, ',');
  std::array<T, count> values{};
  // The size test comes first, so a short cell throws before pieces is indexed; surplus pieces are
  // ignored.
  for (size_t i = 0; i < count; ++i)
    if (i >= pieces.size() || !engine::Parse(pieces[i], values[i])) throw Malformed(cell);
  return values;
}

// Clamps before scaling, so the result fits a byte; 0.5 gives 127.5, rounded to 128.
uint8_t Channel(float share) { return uint8_t(std::lround(std::clamp(share, 0.0f, 1.0f) * kFullChannel)); }

}  // namespace

void bint::FromText(std::string_view cell) {
  // "1.23456" becomes 12345.6 and is stored as 12345; values out of range saturate.
  const double scaled = engine::ParseOr0<double>(cell) * kScale;
  if (std::abs(scaled) < kInt64Limit)
    value = int64_t(scaled);
  else
    value = scaled > 0 ? INT64_MAX : INT64_MIN;
}

std::string bint::ToText() const { return engine::ToText(double(value) / kScale, kScaleDigits); }

void CellVector::FromText(std::string_view cell) {
  const auto pieces = engine::Split(cell, ',');
  const auto at = [&](size_t i) { return i < pieces.size() ? engine::ParseOr0<float>(pieces[i]) : 0.0f; };
  *this = {at(0), at(1), at(2), at(3)};
}

std::string CellVector::ToText() const {
  return engine::Vec2{x, y}.ToText() + "," + engine::Vec2{z, w}.ToText();
}

namespace DataTableExtension {

engine::Vec2 ParseVector2(std::string_view cell) {
  const auto [x, y] = Components<float, 2>(cell);
  return {x, y};
}

engine::Vec3 ParseVector3(std::string_view cell) {
  const auto [x, y, z] = Components<float, 3>(cell);
  return {x, y, z};
}

std::array<float, 4> ParseVector4(std::string_view cell) { return Components<float, 4>(cell); }

engine::Rect ParseRect(std::string_view cell) {
  const auto [x, y, width, height] = Components<float, 4>(cell);
  // Moves from corner to centre: "10,20,4,6" gives centre (12, 23) and size (4, 6).
  return {{x + width / 2, y + height / 2}, {width, height}};
}

engine::Color ParseColor(std::string_view cell) {
  const auto [r, g, b, a] = Components<float, 4>(cell);
  return {Channel(r), Channel(g), Channel(b), Channel(a)};
}

engine::Color ParseColor32(std::string_view cell) {
  // Read wider than a byte so that 256 is rejected below instead of wrapping to 0.
  const auto [r, g, b, a] = Components<uint32_t, 4>(cell);
  if (std::max({r, g, b, a}) > kFullChannel) throw Malformed(cell);
  return {uint8_t(r), uint8_t(g), uint8_t(b), uint8_t(a)};
}

}  // namespace DataTableExtension
