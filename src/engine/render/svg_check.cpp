/*
 * Scans an SVG's text for numbers and refuses it when one exceeds 20000, or when a side stated by
 * its root element lies outside 1 to 4096. Text without "<svg" is refused; a root that states no
 * size passes.
 */
#include "engine/render/svg_check.h"

#include <cctype>
#include <charconv>
#include <cmath>
#include <vector>

namespace engine {
namespace {

constexpr double kLargestNumber = 20000;
constexpr double kLongestSide = 4096;

// All numbers, without their signs. Colours and references, which begin with '#', ids and comments are
// skipped.
std::vector<double> NumbersIn(std::string_view text) {
  std::vector<double> numbers;
  auto skip_to = [&](size_t at) { text.remove_prefix(std::min(at, text.size())); };
  while (!text.empty()) {
    if (text.starts_with("<!--")) {
      // Without an end, find gives npos and skip_to drops the rest.
      skip_to(text.find("-->"));
    } else if (text.starts_with(" id=\"")) {
      skip_to(text.find('"', 5));
    } else if (text[0] == '#') {
      skip_to(text.find_first_of("\"'); <"));
    } else if (std::isdigit(uint8_t(text[0])) ||
               (text[0] == '.' && text.size() > 1 && std::isdigit(uint8_t(text[1])))) {
      // 1e999 leaves HUGE_VAL in place, which exceeds kLargestNumber, so the SVG is refused.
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

std::vector<double> Attribute(std::string_view tag, std::string_view name_and_equals) {
  const size_t at = tag.find(name_and_equals);
  if (at == tag.npos) return {};
  // What follows the equals sign is taken as the quote; the value runs to its next occurrence.
  tag.remove_prefix(at + name_and_equals.size());
  return tag.empty() ? std::vector<double>() : NumbersIn(tag.substr(0, tag.find(tag[0], 1)));
}

}  // namespace

bool HasSaneNumbers(std::string_view svg) {
  const size_t start = svg.find("<svg");
  if (start == svg.npos) return false;
  svg.remove_prefix(start);
  for (double number : NumbersIn(svg))
    if (number > kLargestNumber) return false;

  const std::string_view root = svg.substr(0, svg.find('>'));
  std::vector<double> sides = Attribute(root, "viewBox=");
  // "0 0 64 32" leaves 64 and 32: an origin of 0 would fail the lower bound.
  if (sides.size() == 4) sides.erase(sides.begin(), sides.begin() + 2);
  // The blank keeps stroke-width= from matching.
  for (auto* name : {" width=", " height="})
    for (double side : Attribute(root, name)) sides.push_back(side);
  for (double side : sides)
    if (side < 1 || side > kLongestSide) return false;
  return true;
}

}  // namespace engine
