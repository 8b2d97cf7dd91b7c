#pragma once
// Splitting, parsing and formatting strings; all UTF-8, with '.' as the decimal point everywhere.
#include <charconv>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

std::string_view Trim(std::string_view s);
std::vector<std::string_view> Split(std::string_view s, char by);  // keeps empty pieces; "" is one piece
bool EqualNoCase(std::string_view a, std::string_view b);          // ASCII letters
std::string Replace(std::string s, std::string_view what, std::string_view by);

// Parses the whole string as a number; surrounding whitespace is allowed. On failure returns false and leaves
// `to` unchanged.
bool Parse(std::string_view s, int32_t& to);
bool Parse(std::string_view s, int64_t& to);
bool Parse(std::string_view s, uint32_t& to);
bool Parse(std::string_view s, uint64_t& to);
bool Parse(std::string_view s, float& to);
bool Parse(std::string_view s, double& to);
// Returns 0 when the string does not parse.
template <class T = int32_t>
T ParseOr0(std::string_view s) {
  T v = 0;
  Parse(s, v);
  return v;
}

std::string ToText(double v, int decimals);  // fixed decimals, rounded half away from zero
std::string ToText(float v);                 // the shortest text that parses to the same value
std::string ToText(double v);

// "{0} of {1}", also {0:D2} and {0:F1}. Never fails: placeholders without an argument and lone braces stay.
std::string Format(std::string_view format, const std::vector<std::string>& arguments);

// UTF-8
std::u32string Decode(std::string_view s);  // broken bytes become U+FFFD
std::string Encode(std::u32string_view s);
std::string Encode(char32_t c);

std::string Base64(std::string_view bytes);
std::string FromBase64(std::string_view text);  // throws on invalid input

}  // namespace engine
