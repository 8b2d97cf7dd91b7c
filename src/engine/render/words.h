#pragma once
// Finds the words of Chinese and Japanese texts, which are written without blanks.
#include <string_view>
#include <vector>

namespace engine {

// What a line that begins with a character does to the word there. A long word that has no room on a line is
// best cut between its pieces: 満ちたら|げんこつが.
enum class WordStart { kNone, kPiece, kWhole };
std::vector<WordStart> WordStarts(std::u32string_view text);  // for each character

}  // namespace engine
