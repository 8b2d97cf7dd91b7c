#pragma once
// Text helpers: localized texts by key, abbreviated numbers, and checks of typed input.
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

// "9999", "56.8K", "1.5M", with up to `place` decimals.
std::string GetNumberCarryValue(double value, int place);
std::string GetColorString(std::string_view content, std::string_view color);  // color: "#fcd668"

}  // namespace String

namespace Game {

std::string GetNumberK(int64_t value);  // "10000", "23.5K", "100M", "1B"

}  // namespace Game

std::string GetMonth(int32_t month);  // the name of 1 to 12, else ""

namespace BadWordChecker {

bool ContainBadWord(std::string_view text);  // one of the table BannedList

}  // namespace BadWordChecker
}  // namespace Utils
