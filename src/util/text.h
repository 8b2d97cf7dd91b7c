#pragma once
// Text helpers: localized texts by key, abbreviated numbers, conversions, and allowed characters.
#include <string>
#include <string_view>

#include "engine/services/localization.h"

namespace Utils {

namespace Text {

std::string Localized(const std::string& key, const std::vector<std::string>& arguments);
// Returns the text of a key with {0}, {1} … filled in. A build without localization returns the key.
template <class... A>
std::string GetLanguageText(const std::string& key, const A&... arguments) {
  return Localized(key, {engine::Localization::Text(arguments)...});
}

bool IsAllowedCharacters(std::string_view text);  // letters and digits of any script, at least one

}  // namespace Text

namespace String {

// "9999", "56.7K", "1.5M", with up to `place` decimals. Short amounts are cut, never rounded up.
std::string GetNumberCarryValue(double value, int place);
std::string GetColorString(std::string_view content, std::string_view color);  // color: "#fcd668"
double PreserveDecimal(double value, int place);                               // rounds half away from zero
bool HasDecimal(double value);
std::string Fraction(int64_t count, int64_t of);  // "3/22"
// Full-width letters become narrow, half-width katakana wide, and a letter with its accent one character.
std::string InOneForm(std::string_view text);
// To compare what players type: also, capitals become small and katakana hiragana, each character by itself.
std::string Folded(std::string_view text);
bool IsInt(std::string_view text);  // only digits, after an optional sign
std::string GetFilePathLast(std::string_view path);
std::string ClearNameClone(std::string_view name);  // the name of the template that a copy was made from

}  // namespace String

namespace Game {

std::string GetNumberK(int64_t value);  // "10000", "23.4K", "100M", "1B"

}  // namespace Game

// Return 0 for an empty text, and log an error and return 0 for one that is not a number.
int32_t ConvertInt(std::string_view text);
float ConvertFloat(std::string_view text);
std::string NoBreakingSpace(std::string content);  // so that no line breaks inside it
std::string GetMonth(int32_t month);               // the name of 1 to 12, else ""
}  // namespace Utils
