/*
 * Cuts text into lines and lines into words, and stores the lines flat, in the order of the text,
 * with a span that tells how many entries a subtree takes. The constructor keeps a stack of open
 * lines and closes those that a new line is not indented below. A line that cannot be split
 * becomes a fault and is left out, and reading goes on.
 */
#include "engine/assets/template_lines.h"

#include <stdexcept>

namespace engine {

void SplitWords(std::string_view text, std::vector<std::string_view>& to) {
  size_t start = 0;
  int depth = 0;
  bool quoted = false;
  for (size_t i = 0; i <= text.size(); ++i) {
    // One step past the end acts as a space, so that the last word is flushed like the others.
    const char c = i < text.size() ? text[i] : ' ';
    if (quoted && i < text.size()) {
      if (c == '\\') ++i;
      if (c == '"') quoted = false;
      continue;
    }
    if (c == '"') quoted = true;
    if (c == '[' || c == '(') ++depth;
    if (c == ']' || c == ')') --depth;
    if (depth < 0) break;
    if (c != ' ' || (depth > 0 && i < text.size())) continue;
    if (i > start) to.push_back(text.substr(start, i - start));
    start = i + 1;
    // Only a # at the start of a word ends the line; color=#fff stays whole.
    if (start < text.size() && text[start] == '#') break;  // a comment, whatever it holds
  }
  if (quoted) throw std::runtime_error("a quote is not closed");
  if (depth != 0) throw std::runtime_error("brackets do not match; a text with single ones stands in quotes");
}

std::string Unquoted(std::string_view word) {
  if (word.size() < 2 || word.front() != '"' || word.back() != '"') return std::string(word);
  std::string out;
  for (size_t i = 1; i + 1 < word.size(); ++i) {
    // A backslash right before the closing quote has nothing to escape and is kept.
    if (word[i] != '\\' || i + 2 >= word.size())
      out += word[i];
    else
      out += word[++i] == 'n' ? '\n' : word[i];
  }
  return out;
}

TemplateLines::TemplateLines(std::string text, int given) : text_(std::move(text)) {
  struct Open {
    size_t line;
    int indent, inner = -1;  // of the line, and of those directly below
  };
  // The first entry stands for the file; with indent -1 it is never closed.
  std::vector<Open> open{{0, -1}};
  std::vector<size_t> starts;  // of each line's words
  auto close = [&](int indent) {
    // With lines indented 0, 2, 2 the third closes the second with span 2 - 1 = 1, and the end
    // gives the first 3 - 0 = 3.
    for (; open.back().indent >= indent; open.pop_back())
      lines_[open.back().line].span = lines_.size() - open.back().line;
  };

  std::string_view rest = text_;
  for (int n = 1; !rest.empty(); ++n) {
    const size_t end = rest.find('\n');
    std::string_view s = rest.substr(0, end);
    rest.remove_prefix(end == rest.npos ? rest.size() : end + 1);
    if (s.ends_with('\r')) s.remove_suffix(1);
    TemplateLine line{.number = given > 0 ? given : n};
    auto fault = [&](std::string what) { faults.push_back({line.number, std::move(what)}); };

    const size_t first = s.find_first_not_of(' ');
    if (first == s.npos || s[first] == '#') continue;
    line.indent = int(first);
    const size_t start = words_.size();
    try {
      if (s.find('\t') != s.npos) throw std::runtime_error("indent with spaces, not with tabs");
      SplitWords(s.substr(first), words_);
    } catch (const std::exception& e) {
      fault(e.what());
      words_.resize(start);
      continue;
    }
    close(line.indent);
    int& inner = open.back().inner;
    if (inner >= 0 && inner != line.indent) fault("this indentation fits no line above");
    if (inner < 0) inner = line.indent;
    open.push_back({lines_.size(), line.indent});
    // An index, as words_ may still move while it grows; the spans are made after the last line.
    starts.push_back(start);
    lines_.push_back(line);
  }
  close(0);
  starts.push_back(words_.size());
  for (size_t i = 0; i < lines_.size(); ++i)
    lines_[i].words = std::span(words_).subspan(starts[i], starts[i + 1] - starts[i]);
}

}  // namespace engine
