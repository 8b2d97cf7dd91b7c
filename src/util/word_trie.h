#pragma once
// Finds and masks key words in a text. Characters are compared exactly, and positions count characters, not
// bytes.
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct WordsSearchResult {
  std::string Keyword;
  int32_t Start = 0, End = 0;  // of the first and the last character
  int32_t Index = -1;          // of the key word, as given to Build
  bool operator==(const WordsSearchResult&) const = default;
};

class HashTrie {
 public:
  // Replaces the key words. Each gets its position as its index, or the entry of `indexs`, which must then be
  // as long. Empty words are skipped; a word listed twice keeps its last index.
  void Build(const std::vector<std::string>& keywords);
  void Build(const std::vector<std::string>& keywords, const std::vector<int32_t>& indexs);

  // Every occurrence, overlapping ones too, ordered by start and then by length.
  std::vector<WordsSearchResult> FindAll(std::string_view text) const;
  std::optional<WordsSearchResult> FindFirst(std::string_view text) const;
  bool Contains(std::string_view text) const { return FindFirst(text).has_value(); }
  std::string Replace(std::string_view text, char32_t replaceChar) const;

 private:
  struct Node {
    std::map<char32_t, size_t> children;  // indexes into nodes_
    std::optional<int32_t> word;          // index of the key word that ends here
  };
  std::vector<Node> nodes_{1};  // the root is first
};
