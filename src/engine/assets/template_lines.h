#pragma once
// The tokeniser of .prefab files: splits lines into words and builds a tree by indentation. template_reader.h
// gives the words their meaning.
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct TemplateLine {
  int number = 0;  // in the file, from 1
  int indent = 0;
  size_t span = 1;  // lines of its subtree, this one included
  std::span<const std::string_view> words = {};

  struct Children {
    struct Iterator {
      const TemplateLine* at;
      const TemplateLine& operator*() const { return *at; }
      Iterator& operator++() {
        at += at->span;
        return *this;
      }
      bool operator!=(const Iterator& o) const { return at != o.at; }
    };
    const TemplateLine *first, *last;
    Iterator begin() const { return {first}; }
    Iterator end() const { return {last}; }
  };
  Children Below() const { return {this + 1, this + span}; }
};

class TemplateLines {
 public:
  struct Fault {
    int line;
    std::string what;
  };
  // `number`, when above 0, is given to all lines: the text was written for that line of another file.
  explicit TemplateLines(std::string text, int number = 0);
  TemplateLines(const TemplateLines&) = delete;

  TemplateLine::Children Roots() const { return {lines_.data(), lines_.data() + lines_.size()}; }
  std::vector<Fault> faults;

 private:
  std::string text_;
  std::vector<std::string_view> words_;
  std::vector<TemplateLine> lines_;
};

// Splits at spaces outside quotes, brackets and parentheses; throws when these are not closed.
void SplitWords(std::string_view text, std::vector<std::string_view>& to);
// "a \"b\"\n" without its quotes; anything else as it is.
std::string Unquoted(std::string_view word);

}  // namespace engine
