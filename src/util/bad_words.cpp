#include "util/bad_words.h"

#include <algorithm>

#include "engine/core/text.h"
#include "tables/guild_banner_tables.h"
#include "util/table.h"
#include "util/text.h"
#include "util/word_trie.h"

namespace Utils::BadWordChecker {
namespace {

struct BannedWords {
  mutable HashTrie trie;
  BannedWords() {
    std::vector<std::string> words;
    for (const DRBannedList& row : Table::LoadAll<DRBannedList>()) words.push_back(row.BadWords);
    trie.Build(words);
  }
};
HashTrie& Trie() { return Table::Cached<BannedWords>().trie; }

bool IsLatin(char32_t c) {
  constexpr char32_t kFirstAccented = U'À', kFirstGreek = U'Ͱ';
  return (c >= U'a' && c <= U'z') || (c >= U'A' && c <= U'Z') || (c >= kFirstAccented && c < kFirstGreek);
}

// Every listed word in the text. Those in Latin letters count only as whole words, because many names contain
// them: Yamashita.
std::vector<WordsSearchResult> FindWords(std::string_view text) {
  const std::u32string characters = engine::Decode(text);
  const auto joined = [&](int32_t left) {  // no word ends between this character and the next
    return left >= 0 && left + 1 < std::ssize(characters) && IsLatin(characters[size_t(left)]) &&
           IsLatin(characters[size_t(left) + 1]);
  };
  auto found = Trie().FindAll(text);
  std::erase_if(found, [&](auto& word) { return joined(word.Start - 1) || joined(word.End); });
  return found;
}

}  // namespace

void SetBadWords(const std::vector<std::string>& words) { Trie().Build(words); }
bool ContainBadWord(std::string_view text) {
  return !FindWords(text).empty() || !FindWords(String::Folded(text)).empty();
}

std::string replaceBadWordToStar(std::string_view text) {
  std::u32string characters = engine::Decode(text);
  for (const WordsSearchResult& word : FindWords(text))
    std::fill(characters.begin() + word.Start, characters.begin() + word.End + 1, U'*');
  return engine::Encode(characters);
}

std::optional<std::string> CheckBadWord(std::string_view text) {
  const auto found = FindWords(text);
  return found.empty() ? std::nullopt : std::optional(found.front().Keyword);
}

std::string CheckWordLenth(std::string_view text, size_t lenth) {
  auto continues_a_character = [](char byte) { return (byte & 0xC0) == 0x80; };
  while (lenth > 0 && lenth < text.size() && continues_a_character(text[lenth])) --lenth;
  return std::string(text.substr(0, lenth));
}

}  // namespace Utils::BadWordChecker
