/*
 * Finds, masks and reports banned words, and cuts texts to a length in bytes. The words come from
 * a table and sit in one cached trie, which SetBadWords can rebuild. The checks all go through
 * FindWords, which searches the folded text and drops Latin matches that are only part of a longer
 * word.
 */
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
  // Mutable because Trie hands it out for rebuilding from the cached object.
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

// Every listed word, by its place in the text in one form. Those in Latin letters count only as whole words,
// because names such as Yamashita contain them; a capital behind a small letter begins a word.
std::vector<WordsSearchResult> FindWords(std::string_view text) {
  const std::string folded_text = String::Folded(text);
  // The two are compared position by position, so folding must keep the number of characters; a
  // character that folding changed counts as a capital.
  const std::u32string typed = engine::Decode(String::InOneForm(text)), folded = engine::Decode(folded_text);
  const auto is_capital = [&](size_t at) { return typed[at] != folded[at]; };
  // Tells whether the characters at `at` and `at + 1` belong to one word: "ab", "Ab" and "AB" do,
  // "aB" does not. Either end of the text counts as a border.
  const auto joins_next = [&](int32_t at) {
    if (at < 0 || at + 1 >= std::ssize(folded)) return false;
    const size_t i = size_t(at);
    return IsLatin(folded[i]) && IsLatin(folded[i + 1]) && (is_capital(i) || !is_capital(i + 1));
  };
  auto found = Trie().FindAll(folded_text);
  // Start and End are both inside the match. A listed "bad" is dropped in "badly", where d joins
  // l, but kept in "BadName", where N begins a new word.
  std::erase_if(found, [&](auto& word) { return joins_next(word.Start - 1) || joins_next(word.End); });
  return found;
}

}  // namespace

void SetBadWords(const std::vector<std::string>& words) { Build(Trie(), words); }
bool ContainBadWord(std::string_view text) { return !FindWords(text).empty(); }

std::string replaceBadWordToStar(std::string_view text) {
  const auto found = FindWords(text);
  if (found.empty()) return std::string(text);
  // Matches count characters, not bytes, and refer to this form of the text, so the stars must be
  // written into it and not into the raw input.
  std::u32string characters = engine::Decode(String::InOneForm(text));
  for (const WordsSearchResult& word : found)
    std::fill(characters.begin() + word.Start, characters.begin() + word.End + 1, U'*');
  return engine::Encode(characters);
}

std::optional<std::string> CheckBadWord(std::string_view text) {
  const auto found = FindWords(text);
  return found.empty() ? std::nullopt : std::optional(found.front().Keyword);
}

// The limit counts bytes. If it falls inside a UTF-8 character, it moves back to that character's
// start: "né" has 3 bytes, and a limit of 2 gives "n".
std::string CheckWordLenth(std::string_view text, size_t lenth) {
  auto continues_a_character = [](char byte) { return (byte & 0xC0) == 0x80; };
  while (lenth > 0 && lenth < text.size() && continues_a_character(text[lenth])) --lenth;
  return std::string(text.substr(0, lenth));
}

}  // namespace Utils::BadWordChecker
