#include "util/bad_words.h"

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

}  // namespace

void SetBadWords(const std::vector<std::string>& words) { Trie().Build(words); }
bool ContainBadWord(std::string_view text) {
  return Trie().Contains(text) || Trie().Contains(String::Folded(text));
}
std::string replaceBadWordToStar(std::string_view text) { return Trie().Replace(text, '*'); }

std::optional<std::string> CheckBadWord(std::string_view text) {
  const auto found = Trie().FindFirst(text);
  return found ? std::optional(found->Keyword) : std::nullopt;
}

std::string CheckWordLenth(std::string_view text, size_t lenth) {
  auto continues_a_character = [](char byte) { return (byte & 0xC0) == 0x80; };
  while (lenth > 0 && lenth < text.size() && continues_a_character(text[lenth])) --lenth;
  return std::string(text.substr(0, lenth));
}

}  // namespace Utils::BadWordChecker
