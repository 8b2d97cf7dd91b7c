#pragma once
// Table cells that hold a fixed-point number, a vector, a rectangle or a colour.
#include <array>
#include <string>
#include <string_view>

#include "engine/core/math.h"

// Column type: a decimal number, stored in ten-thousandths and truncated. An unreadable cell gives 0.
struct bint {
  static constexpr int64_t kScale = 10000;
  int64_t value = 0;
  void FromText(std::string_view cell);
  std::string ToText() const;
};

// Column type: "x,y,z,w". A missing or unreadable component is 0; further ones are ignored.
struct CellVector {
  float x = 0, y = 0, z = 0, w = 0;
  void FromText(std::string_view cell);
  std::string ToText() const;
};

// Strict parsers for the text of a cell, with commas between the components. They throw std::invalid_argument
// when a component is missing or malformed. Unused: the columns are read by their types.
namespace DataTableExtension {

engine::Vec2 ParseVector2(std::string_view cell);
engine::Vec3 ParseVector3(std::string_view cell);
std::array<float, 4> ParseVector4(std::string_view cell);  // also a quaternion
engine::Rect ParseRect(std::string_view cell);             // lower left corner, width, height
engine::Color ParseColor(std::string_view cell);           // red, green, blue, alpha from 0 to 1
engine::Color ParseColor32(std::string_view cell);         // the same from 0 to 255

}  // namespace DataTableExtension
