/*
 * Reads the size of an SVG from its opening tag and rejects text whose numbers are out of range.
 * SvgSize relies on HasSaneNumbers and gives zero for a picture that fails it; both find their
 * values through SvgAttribute.
 */
#include "engine/render/svg.h"

#include <cctype>
#include <charconv>
#include <cmath>
#include <string>
#include <vector>

#include "engine/core/text.h"

namespace engine {
namespace {

constexpr double kLargestNumber = 20000;
constexpr double kLongestSide = 4096;

// All numbers, without their signs. Colours and references, which begin with '#', ids and comments are
// skipped.
std::vector<double> NumbersIn(std::string_view text) {
  std::vector<double> numbers;
  // A search that finds nothing yields npos, which is cut to the length, so an unclosed comment or
  // id ends the scan.
  auto skip_to = [&](size_t at) { text.remove_prefix(std::min(at, text.size())); };
  while (!text.empty()) {
    if (text.starts_with("<!--")) {
      skip_to(text.find("-->"));
    } else if (text.starts_with(" id=\"")) {
      skip_to(text.find('"', 5));
    } else if (text[0] == '#') {
      skip_to(text.find_first_of("\"'); <"));
    } else if (std::isdigit(uint8_t(text[0])) ||
               (text[0] == '.' && text.size() > 1 && std::isdigit(uint8_t(text[1])))) {
      // Infinity then exceeds kLargestNumber, so the picture is rejected.
      double number = HUGE_VAL;  // stays when it is out of range
      const char* end = std::from_chars(text.data(), text.data() + text.size(), number).ptr;
      numbers.push_back(number);
      skip_to(size_t(end - text.data()));
    } else {
      skip_to(1);
    }
  }
  return numbers;
}

}  // namespace

std::string_view SvgAttribute(std::string_view svg, std::string_view name) {
  svg.remove_prefix(std::min(svg.find("<svg"), svg.size()));
  svg = svg.substr(0, svg.find('>'));
  const std::string opening = std::string(name) + "=";
  for (size_t at = svg.find(opening); at != svg.npos; at = svg.find(opening, at + 1)) {
    const std::string_view value = svg.substr(at + opening.size());
    // Without the space before it, "width=" would also match within "stroke-width=".
    if (!std::isspace(uint8_t(svg[at - 1])) || value.empty()) continue;
    return value.substr(1, value.find(value[0], 1) - 1);  // between its quotes, of whichever kind
  }
  return {};
}

Vec2 SvgSize(std::string_view svg) {
  std::string_view width = SvgAttribute(svg, "width"), height = SvgAttribute(svg, "height");
  const auto box = Split(SvgAttribute(svg, "viewBox"), ' ');
  // The box stands in only when both sides are absent: "0 0 64 32" gives 64 × 32.
  if (width.empty() && height.empty() && box.size() == 4) {
    width = box[2];
    height = box[3];
  }
  if (!HasSaneNumbers(svg)) return {};
  return {std::ceil(ParseOr0<float>(width)), std::ceil(ParseOr0<float>(height))};
}

bool HasSaneNumbers(std::string_view svg) {
  const size_t start = svg.find("<svg");
  if (start == svg.npos) return false;
  svg.remove_prefix(start);
  for (double number : NumbersIn(svg))
    if (number > kLargestNumber) return false;

  std::vector<double> sides = NumbersIn(SvgAttribute(svg, "viewBox"));
  // The first two numbers of the box are its origin, which may well be 0 and would fail the test
  // for sides.
  if (sides.size() == 4) sides.erase(sides.begin(), sides.begin() + 2);
  for (auto* name : {"width", "height"})
    for (double side : NumbersIn(SvgAttribute(svg, name))) sides.push_back(side);
  // A picture that states no sides has nothing to check here and passes.
  for (double side : sides)
    if (side < 1 || side > kLongestSide) return false;
  return true;
}

}  // namespace engine
