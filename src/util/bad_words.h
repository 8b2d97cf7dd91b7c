#pragma once
// Checks what players type against the banned words. The list is the table BannedList until SetBadWords
// replaces it. Words in Latin letters count only as whole words.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Utils::BadWordChecker {

void SetBadWords(const std::vector<std::string>& words);  // lasts until the tables are reloaded
bool ContainBadWord(std::string_view text);
std::optional<std::string> CheckBadWord(std::string_view text);  // returns the first one found
std::string replaceBadWordToStar(std::string_view text);
// Cuts the text to at most `lenth` bytes, without splitting a character.
std::string CheckWordLenth(std::string_view text, size_t lenth);

}  // namespace Utils::BadWordChecker
