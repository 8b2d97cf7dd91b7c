#include "util/bad_words.h"

#include <algorithm>

#include "engine/core/text.h"
#include "tables/guild_banner_tables.h"
#include "util/table.h"
#include "util/text.h"
#include "util/word_trie.h"

namespace Utils::BadWordChecker {
namespace {

// The words are stored folded, and searched in folded texts.
void Build(HashTrie& trie, std::vector<std::string> words) {
  for (std::string& word : words) word = String::Folded(word);
  trie.Build(words);
}

struct BannedWords {
  mutable HashTrie trie;
  BannedWords() {
    std::vector<std::string> words;
    for (const DRBannedList& row : Table::LoadAll<DRBannedList>()) words.push_back(row.BadWords);
    Build(trie, std::move(words));
  }
};
HashTrie& Trie() { return Table::Cached<BannedWords>().trie; }

bool IsLatin(char32_t folded) {
  constexpr char32_t kFirstAccented = U'à', kFirstGreek = U'Ͱ';
  return (folded >= U'a' && folded <= U'z') || (folded >= kFirstAccented && folded < kFirstGreek);
}

// Every listed word in the text. Those in Latin letters count only as whole words, because names such as
// Yamashita contain them; a capital behind a small letter begins a word.
std::vector<WordsSearchResult> FindWords(const std::u32string& text) {
  const std::string folded_text = String::Folded(engine::Encode(text));
  const std::u32string folded = engine::Decode(folded_text);
  const auto joined = [&](int32_t left) {  // is the letter at `left` in one word with the next?
    if (left < 0 || left + 1 >= std::ssize(text)) return false;
    const auto at = size_t(left);
    const bool capital = text[at] == folded[at] && text[at + 1] != folded[at + 1];
    return IsLatin(folded[at]) && IsLatin(folded[at + 1]) && !capital;
  };
  auto found = Trie().FindAll(folded_text);
  std::erase_if(found, [&](auto& word) { return joined(word.Start - 1) || joined(word.End); });
  return found;
}

}  // namespace

void SetBadWords(const std::vector<std::string>& words) { Build(Trie(), words); }
bool ContainBadWord(std::string_view text) { return !FindWords(engine::Decode(text)).empty(); }

std::string replaceBadWordToStar(std::string_view text) {
  std::u32string characters = engine::Decode(text);
  for (const WordsSearchResult& word : FindWords(characters))
    std::fill(characters.begin() + word.Start, characters.begin() + word.End + 1, U'*');
  return engine::Encode(characters);
}

std::optional<std::string> CheckBadWord(std::string_view text) {
  const std::u32string characters = engine::Decode(text);
  const auto found = FindWords(characters);
  if (found.empty()) return {};
  const auto& [keyword, start, end, index] = found.front();
  return engine::Encode(characters.substr(size_t(start), size_t(end - start) + 1));
}

std::string CheckWordLenth(std::string_view text, size_t lenth) {
  auto continues_a_character = [](char byte) { return (byte & 0xC0) == 0x80; };
  while (lenth > 0 && lenth < text.size() && continues_a_character(text[lenth])) --lenth;
  return std::string(text.substr(0, lenth));
}

}  // namespace Utils::BadWordChecker
