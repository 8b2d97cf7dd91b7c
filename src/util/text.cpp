/*
 * Writes numbers as short texts, reads numbers from text, and brings typed text into forms that
 * can be compared. The short numbers share CutTo, which cuts instead of rounding. Checks and
 * folding of characters decode the text first and then ask one shared locale, so they work on
 * whole characters and not on bytes.
 */
#include "util/text.h"

#include <unicode/bytestream.h>
#include <unicode/normalizer2.h>
#include <wctype.h>

#include <algorithm>
#include <cmath>

#include "engine/core/app.h"
#include "engine/core/text.h"
#include "framework/build_settings.h"

namespace Utils {
namespace {

template <class T>
T Convert(std::string_view text) {
  T value = 0;
  // An empty text gives 0 without a log entry; one that does not parse is logged.
  if (!text.empty() && !engine::Parse(text, value)) engine::LogError(std::string(text) + " Convert Error");
  return value;
}

// The C library knows all scripts, whatever language the machine is set to.
locale_t Scripts() {
  // Created once and kept for the whole run. A failure is kept too, so each later call throws
  // again.
  static const locale_t scripts = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  if (!scripts) throw engine::Missing("locale C.UTF-8");
  return scripts;
}

bool IsLetterOrDigit(char32_t c) {
  const bool kana_or_bopomofo = c >= 0x3040 && c < 0x3130;  // with their marks
  return kana_or_bopomofo || iswalnum_l(wint_t(c), Scripts());
}

// In units, with so many decimals. The rest is cut off, so that too little never looks like enough.
double CutTo(double value, int places, double unit = 1) {
  const double steps = std::pow(10, places);
  // The tiny nudge away from zero makes up for binary fractions: 1.15 * 100 comes out just below
  // 115 and would be cut to 1.14. Otherwise digits are dropped: 12345 in thousands with two places
  // gives 1234.5, then 1234, then 12.34.
  return std::trunc(value * steps / unit + std::copysign(1e-6, value)) / steps;
}

}  // namespace

std::string Text::Localized(const std::string& key, const std::vector<std::string>& arguments) {
  if (!engine::App::State<BuildSettings>().languageReplace) return engine::Format(key, arguments);
  return engine::App::State<engine::Localization>().Fill(key, arguments);
}

bool Text::IsAllowedCharacters(std::string_view text) {
  const std::u32string characters = engine::Decode(text);
  // all_of is true for no characters at all, hence the separate check for an empty text.
  return !characters.empty() && std::all_of(characters.begin(), characters.end(), IsLetterOrDigit);
}

std::string String::GetNumberCarryValue(double value, int place) {
  // Negative values also end here and are never shortened. Because CutTo cuts, 999999 with two
  // places becomes 999.99 thousands and never 1000.
  if (value < 10000) return engine::ToText(CutTo(value, place));
  const bool thousands = value < 1e6;
  return Text::GetLanguageText(thousands ? "UINumberK" : "UINumberM",
                               CutTo(value, place, thousands ? 1e3 : 1e6));
}

std::string Game::GetNumberK(int64_t value) {
  // Exactly 10000 stays whole here, while GetNumberCarryValue shortens from 10000 on. 23456
  // becomes 23.4K.
  if (value <= 10000) return std::to_string(value);
  const auto [unit, letter] = value > 999'999'999 ? std::pair(1e9, "B")
                              : value > 999'999   ? std::pair(1e6, "M")
                                                  : std::pair(1e3, "K");
  return engine::ToText(CutTo(double(value), 1, unit)) + letter;
}

std::string String::GetColorString(std::string_view content, std::string_view color) {
  return "<color=" + std::string(color) + ">" + std::string(content) + "</color>";
}

std::string GetMonth(int32_t month) {
  return month < 1 || month > 12 ? "" : Text::GetLanguageText("Common_Month" + std::to_string(month));
}

double String::PreserveDecimal(double value, int place) {
  // Rounds by writing the number with that many decimals and reading it back.
  return engine::ParseOr0<double>(engine::ToText(value, place));
}

bool String::HasDecimal(double value) { return value != std::trunc(value); }

bool String::IsInt(std::string_view text) {
  if (text.starts_with('+') || text.starts_with('-')) text.remove_prefix(1);
  return text.find_first_not_of("0123456789") == text.npos;
}

std::string String::GetFilePathLast(std::string_view path) {
  const size_t slash = path.rfind('/');
  // Without any separator rfind gives npos, and npos + 1 wraps to 0, so the whole path comes back.
  // A backslash counts only when there is no slash.
  return std::string(path.substr((slash != path.npos ? slash : path.rfind('\\')) + 1));
}

std::string String::ClearNameClone(std::string_view name) {
  // Cuts at the first mark, so a copy of a copy also gets its plain name: "Hero(Clone)(Clone)"
  // gives "Hero". Without a mark, substr takes the whole name.
  return std::string(name.substr(0, name.find("(Clone)")));
}

int32_t ConvertInt(std::string_view text) { return Convert<int32_t>(text); }
float ConvertFloat(std::string_view text) { return Convert<float>(text); }

std::string NoBreakingSpace(std::string content) {
  return engine::Replace(std::move(content), " ", "\u00a0");
}

std::string String::Fraction(int64_t count, int64_t of) {
  return std::to_string(count) + "/" + std::to_string(of);
}

std::string String::InOneForm(std::string_view text) {
  UErrorCode failure = U_ZERO_ERROR;
  std::string result;
  icu::StringByteSink<std::string> sink(&result);
  icu::Normalizer2::getNFKCInstance(failure)->normalizeUTF8(0, text, sink, nullptr, failure);
  return result;
}

std::string String::Folded(std::string_view text) {
  constexpr char32_t kKatakana = U'ア' - U'あ';
  // The common form must come first: it turns half-width ｶ into カ, which the range below then
  // turns into か. ァ to ヶ lie at one fixed distance from their hiragana, so a subtraction is
  // enough.
  std::u32string characters = engine::Decode(InOneForm(text));
  for (char32_t& c : characters) {
    if (c >= U'ァ' && c <= U'ヶ') c -= kKatakana;
    c = char32_t(towlower_l(wint_t(c), Scripts()));
  }
  return engine::Encode(characters);
}

}  // namespace Utils
