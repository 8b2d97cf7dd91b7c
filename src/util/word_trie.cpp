/*
 * Builds a trie of key words in one vector of nodes and searches texts with it. Build decodes each
 * word and walks or extends its path from the root, node 0. FindAll walks the same nodes again
 * from every start in the text, and FindFirst and Replace both go through it. Nodes refer to each
 * other by index, which stays valid when the vector grows and moves them.
 */
#include "util/word_trie.h"

#include <numeric>
#include <stdexcept>

#include "engine/core/text.h"

void HashTrie::Build(const std::vector<std::string>& keywords) {
  std::vector<int32_t> positions(keywords.size());
  std::iota(positions.begin(), positions.end(), 0);
  Build(keywords, positions);
}

void HashTrie::Build(const std::vector<std::string>& keywords, const std::vector<int32_t>& indexs) {
  if (keywords.size() != indexs.size()) throw std::invalid_argument("数量不一样");
  nodes_.assign(1, {});
  for (size_t i = 0; i < keywords.size(); ++i) {
    size_t node = 0;
    for (char32_t c : engine::Decode(keywords[i])) {
      // A new child gets the index that the next node will have; an existing one is left as it is.
      // With "ab" and "ac", a is node 1, b is 2 and c is 3. An index equal to the size therefore
      // means that the node must still be appended.
      node = nodes_[node].children.try_emplace(c, nodes_.size()).first->second;
      if (node == nodes_.size()) nodes_.emplace_back();
    }
    if (node != 0) nodes_[node].word = indexs[i];
  }
}

std::vector<WordsSearchResult> HashTrie::FindAll(std::string_view text) const {
  const std::u32string characters = engine::Decode(text);
  std::vector<WordsSearchResult> found;
  for (size_t start = 0; start < characters.size(); ++start) {
    const Node* node = &nodes_[0];
    for (size_t end = start; end < characters.size(); ++end) {
      const auto child = node->children.find(characters[end]);
      if (child == node->children.end()) break;
      node = &nodes_[child->second];
      if (node->word)
        found.push_back({engine::Encode(characters.substr(start, end - start + 1)), int32_t(start),
                         int32_t(end), *node->word});
    }
  }
  return found;
}

std::optional<WordsSearchResult> HashTrie::FindFirst(std::string_view text) const {
  const auto all = FindAll(text);
  return all.empty() ? std::nullopt : std::optional(all.front());
}

std::string HashTrie::Replace(std::string_view text, char32_t replaceChar) const {
  std::u32string characters = engine::Decode(text);
  // The matches come from the unmasked text, so overlapping ones are masked too: with "ab" and
  // "bc", all of "abc" is replaced. End is inclusive, hence the + 1.
  for (auto& match : FindAll(text))
    std::fill(characters.begin() + match.Start, characters.begin() + match.End + 1, replaceChar);
  return engine::Encode(characters);
}
