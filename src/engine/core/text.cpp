/*
 * Turns text into numbers, UTF-8 into code points and bytes into base64, each also the other way,
 * with no state kept between calls. The Parse overloads share one template over std::from_chars,
 * and Format builds on Parse and ToText, so a change in what parses also changes which
 * placeholders are filled. Trim and Split return views into the caller's text, which must outlive
 * them.
 */
#include "engine/core/text.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <stdexcept>

namespace engine {

std::string_view Trim(std::string_view s) {
  auto blank = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
  while (!s.empty() && blank(s.front())) s.remove_prefix(1);
  while (!s.empty() && blank(s.back())) s.remove_suffix(1);
  return s;
}
std::vector<std::string_view> Split(std::string_view s, char by) {
  std::vector<std::string_view> out;
  for (size_t start = 0;;) {
    size_t end = s.find(by, start);
    // At the last piece end is npos, and substr cuts the huge length down to what is left.
    out.push_back(s.substr(start, end - start));
    if (end == s.npos) return out;
    start = end + 1;
  }
}
bool EqualNoCase(std::string_view a, std::string_view b) {
  auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [&](char x, char y) { return lower(x) == lower(y); });
}
std::string Replace(std::string s, std::string_view what, std::string_view by) {
  // The search goes on behind the inserted text, so replacing "a" by "aa" ends. An empty `what`
  // would match everywhere, so it changes nothing.
  for (size_t at = 0; !what.empty() && (at = s.find(what, at)) != s.npos; at += by.size())
    s.replace(at, what.size(), by);
  return s;
}

template <class T>
static bool ParseNumber(std::string_view s, T& to) {
  s = Trim(s);
  // from_chars takes no plus sign, so one is dropped here; "+-5" keeps its plus and is refused.
  if (s.starts_with('+') && !s.starts_with("+-")) s.remove_prefix(1);
  T v{};
  auto [end, bad] = std::from_chars(s.data(), s.data() + s.size(), v);
  // Overflow sets bad, and a rest such as the "px" of "12px" leaves end too early.
  if (bad != std::errc() || end != s.data() + s.size()) return false;
  // from_chars also reads "inf" and "nan".
  if constexpr (std::is_floating_point_v<T>)
    if (!std::isfinite(v)) return false;
  to = v;
  return true;
}
bool Parse(std::string_view s, int32_t& to) { return ParseNumber(s, to); }
bool Parse(std::string_view s, int64_t& to) { return ParseNumber(s, to); }
bool Parse(std::string_view s, uint32_t& to) { return ParseNumber(s, to); }
bool Parse(std::string_view s, uint64_t& to) { return ParseNumber(s, to); }
bool Parse(std::string_view s, float& to) { return ParseNumber(s, to); }
bool Parse(std::string_view s, double& to) { return ParseNumber(s, to); }

std::string ToText(double v, int decimals) {
  double unit = std::pow(10.0, decimals);
  double whole = std::round(std::abs(v) * unit);  // half away from zero
  // From 9e15 on the scaled value has no fraction left to round, so v stays as it is. A result of
  // zero loses its sign: -0.001 with two decimals gives 0.00, not -0.00.
  if (whole < 9e15) v = std::copysign(whole / unit, whole == 0 ? 1.0 : v);
  char out[400];
  auto [end, bad] = std::to_chars(out, out + sizeof out, v, std::chars_format::fixed, decimals);
  return {out, end};
}
// All digits for what players may read; only tiny and huge numbers get an exponent.
template <class T>
static std::string Shortest(T v) {
  char out[64];
  const T size = std::abs(v);
  const bool plain = size == 0 || (size >= T(1e-6) && size < T(1e15));
  return {out, std::to_chars(out, out + sizeof out, v,
                             plain ? std::chars_format::fixed : std::chars_format::general)
                   .ptr};
}
std::string ToText(float v) { return Shortest(v); }
std::string ToText(double v) { return Shortest(v); }

std::string Format(std::string_view format, const std::vector<std::string>& arguments) {
  std::string out;
  for (size_t i = 0; i < format.size(); ++i) {
    size_t end = format[i] == '{' ? format.find('}', i) : format.npos;
    if (end == format.npos) {
      out += format[i];
      continue;
    }
    std::string_view inside = format.substr(i + 1, end - i - 1);
    size_t colon = inside.find(':');
    uint32_t index = 0;
    // On a bad index only the brace is copied and the scan goes on behind it, so in "{x{0}}" the
    // inner placeholder is still filled.
    if (!Parse(inside.substr(0, colon), index) || index >= arguments.size()) {
      out += format[i];
      continue;
    }
    std::string text = arguments[index];
    std::string_view form = colon == inside.npos ? "" : inside.substr(colon + 1);
    double number = 0;
    int32_t digits = 0;
    if (form.size() > 1 && Parse(form.substr(1), digits) && digits >= 0 && digits < 30 &&
        Parse(text, number)) {
      if (form[0] == 'F') text = ToText(number, digits);
      if (form[0] == 'D') {
        // Pads the text itself, with the minus in front and not counted: -5 with D3 gives -005.
        // The max keeps the unsigned subtraction from wrapping when the text is longer than
        // digits.
        bool minus = text.starts_with('-');
        text.erase(0, minus);
        text = (minus ? "-" : "") +
               std::string(std::max<size_t>(text.size(), size_t(digits)) - text.size(), '0') + text;
      }
    }
    out += text;
    i = end;
  }
  return out;
}

std::string Encode(char32_t c) {
  // Surrogates and values past the end of Unicode have no UTF-8 form.
  if (c > 0x10ffff || (c >= 0xd800 && c < 0xe000)) c = 0xfffd;
  if (c < 0x80) return {char(c)};
  if (c < 0x800) return {char(0xc0 | c >> 6), char(0x80 | (c & 63))};
  if (c < 0x10000) return {char(0xe0 | c >> 12), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
  return {char(0xf0 | c >> 18), char(0x80 | (c >> 12 & 63)), char(0x80 | (c >> 6 & 63)),
          char(0x80 | (c & 63))};
}
std::string Encode(std::u32string_view s) {
  std::string out;
  for (char32_t c : s) out += Encode(c);
  return out;
}
std::u32string Decode(std::string_view s) {
  std::u32string out;
  out.reserve(s.size());
  for (size_t i = 0; i < s.size();) {
    uint8_t first = uint8_t(s[i]);
    // c0 and c1 could only begin overlong forms, and f5 and above only values past U+10FFFF, so
    // they count as broken.
    int more = first < 0x80                    ? 0
               : first >= 0xc2 && first < 0xe0 ? 1
               : first >= 0xe0 && first < 0xf0 ? 2
               : first >= 0xf0 && first < 0xf5 ? 3
                                               : -1;
    char32_t c = more <= 0 ? first : first & (0x3f >> more);
    size_t next = i + 1;
    for (int k = 0; k < more; ++k, ++next) {
      if (next >= s.size() || (uint8_t(s[next]) & 0xc0) != 0x80) {
        more = -1;
        break;
      }
      c = c << 6 | (uint8_t(s[next]) & 63);
    }
    // The least value that needs each length: e0 80 80 decodes to 0, below 0x800, and is refused.
    // A negative `more` is tested first, so it never becomes an index.
    static constexpr char32_t kLeast[] = {0, 0x80, 0x800, 0x10000};
    bool broken = more < 0 || c < kLeast[more] || c > 0x10ffff || (c >= 0xd800 && c < 0xe000);
    out += broken ? U'\ufffd' : c;
    // After a fault only one byte is skipped, so e2 82 41 gives two U+FFFD and then the A.
    i = broken ? i + 1 : next;
  }
  return out;
}

static const std::string_view kBase64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
std::string Base64(std::string_view bytes) {
  std::string out;
  for (size_t i = 0; i < bytes.size(); i += 3) {
    uint32_t v = 0;
    // Missing bytes count as 0, and n bytes in the last group fill n + 1 digits before the
    // padding: "M" gives "TQ==".
    for (size_t k = 0; k < 3; ++k) v = v << 8 | (i + k < bytes.size() ? uint8_t(bytes[i + k]) : 0);
    for (size_t k = 0; k < 4; ++k) out += i + k <= bytes.size() ? kBase64[v >> (18 - 6 * k) & 63] : '=';
  }
  return out;
}
std::string FromBase64(std::string_view text) {
  text = Trim(text);
  size_t pad = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  if (text.size() % 4) throw std::runtime_error("this is no base64 text");
  std::string out;
  uint32_t v = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    // Padding counts as zero digits, whose bytes are cut off after the loop; an = anywhere else is
    // not found and throws.
    size_t digit = i >= text.size() - pad ? 0 : kBase64.find(text[i]);
    if (digit == kBase64.npos) throw std::runtime_error("this is no base64 text");
    v = v << 6 | uint32_t(digit);
    if (i % 4 == 3) out += {char(v >> 16), char(v >> 8), char(v)};
  }
  out.resize(out.size() - pad);
  return out;
}

}  // namespace engine
