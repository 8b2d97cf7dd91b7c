#pragma once
// Finds the words of Chinese and Japanese texts, which are written without blanks.
#include <string_view>
#include <vector>

namespace engine {

// For each character, whether a line may begin with it without cutting a word in two.
std::vector<bool> WordStarts(std::u32string_view text);

}  // namespace engine
