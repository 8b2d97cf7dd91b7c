#pragma once
// Where lines may break, and where they read best. Chinese and Japanese are written without blanks, so their
// words are found by a dictionary.
#include <string_view>
#include <vector>

namespace engine {

// What a line that begins with a character does to the word there. A long word that has no room on a line is
// best cut between its pieces: 満ちたら|げんこつが.
enum class WordStart { kNone, kPiece, kWhole };
std::vector<WordStart> WordStarts(std::u32string_view text);  // for each character

bool IsKana(char32_t c);
bool IsKatakana(char32_t c);
// Chinese and Japanese lines break between any two characters, apart from those that must not begin or end
// one, and from a number and what it counts. Korean lines break at spaces only.
bool BreaksAnywhere(char32_t c);
bool Clings(char32_t c);  // to the character before: a line never begins with it
bool Opens(char32_t c);   // a bracket or a quotation: a line never ends with it
bool EndsSentence(char32_t c);
bool BeginsPhrase(char32_t before, char32_t c);  // in Chinese and Japanese
bool BindsNextWord(char32_t c);                  // a Korean word of one letter that belongs to what follows

}  // namespace engine
