#pragma once
// The short forms of numbers that stand beside pictures and names, and lists, so that all screens write them
// alike.
#include <string>

namespace Utils::Text {

std::string Times(int64_t count);  // "×5"
std::string Times(const std::string& count);
std::string LevelText(int32_t level);  // "Lv 5", "5级"
std::string Amount(int64_t owned);     // of goods that the player owns or pays: "9999", "12.34K", "5M"

void AddToList(std::string& list, const std::string& entry);  // "Fire, Ice", with the language's comma

}  // namespace Utils::Text
