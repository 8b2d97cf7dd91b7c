/*
 * Cuts a JSON text into its members or elements without building them, so numbers and nested parts
 * keep their spelling. ReadTexts and ReadList go through Open, which has the whole text checked
 * first; Walk relies on that check. PushMessages peels off a push's wrapping with ReadTexts.
 */
#include "protocol/flat_json.h"

#include <cstring>
#include <nlohmann/json.hpp>

namespace {

using nlohmann::json;

// Walks the elements of a document that is known to be sound, without building them.
class Walk {
 public:
  explicit Walk(std::string_view text) : rest_(text) { Blanks(); }
  bool Opens(char c) { return Take(c); }
  // Steps over the comma when the end is not there yet, so call it just once before each element.
  bool Ends(char c) { return Take(c) || (Take(','), false); }
  std::string_view Value() {
    Blanks();
    const char* from = rest_.data();
    int depth = 0;
    do {
      const char c = rest_[0];
      if (c == '"')
        PassText();
      else
        rest_.remove_prefix(1);
      // In {"a":[1,2]} the inner comma stands at depth 1 and is passed; after ] the depth is 0,
      // and } ends the value "[1,2]".
      if (c == '{' || c == '[') ++depth;
      if (c == '}' || c == ']') --depth;
    } while (!rest_.empty() && (depth > 0 || !std::strchr(",:]} \t\r\n", rest_[0])));
    return {from, size_t(rest_.data() - from)};
  }
  std::string Key() {
    std::string key = Plain(Value());
    Take(':');
    return key;
  }
  static std::string Plain(std::string_view value) {
    return value[0] == '"' ? json::parse(value).get<std::string>() : std::string(value);
  }

 private:
  void Blanks() { rest_.remove_prefix(std::min(rest_.find_first_not_of(" \t\r\n"), rest_.size())); }
  bool Take(char c) {
    Blanks();
    if (rest_.empty() || rest_[0] != c) return false;
    rest_.remove_prefix(1);
    return true;
  }
  void PassText() {
    // An escape is passed as two characters, so \" does not end the text.
    size_t i = 1;
    while (rest_[i] != '"') i += rest_[i] == '\\' ? 2 : 1;
    rest_.remove_prefix(i + 1);
  }
  std::string_view rest_;
};

Walk Open(std::string_view text, char c, const char* what) {
  Walk walk(text);
  if (!json::accept(text) || !walk.Opens(c))
    throw std::runtime_error("no JSON " + std::string(what) + ": " + std::string(text.substr(0, 60)));
  return walk;
}

}  // namespace

TextMap ReadTexts(std::string_view text) {
  TextMap all;
  Walk walk = Open(text, '{', "object");
  while (!walk.Ends('}')) {
    // Read in its own statement: both calls move the walk, and the order of arguments is not
    // fixed.
    std::string key = walk.Key();
    all.Set(key, Walk::Plain(walk.Value()));
  }
  return all;
}

StringList ReadList(std::string_view text) {
  StringList all;
  Walk walk = Open(text, '[', "list");
  while (!walk.Ends(']')) all.push_back(Walk::Plain(walk.Value()));
  return all;
}

StringList PushMessages(PushForm form, const std::string& content) {
  if (content.empty()) return {};
  if (form == PushForm::Whole) return {content};
  const TextMap members = ReadTexts(content);
  if (form == PushForm::Content) return PushMessages(PushForm::Whole, members.Get("content"));
  if (form == PushForm::Records) return PushMessages(PushForm::Members, members.Get("content"));
  StringList found;
  for (auto& [key, text] : members) {
    if (!text.empty()) found.push_back(text);
    if (form == PushForm::First) break;
  }
  return found;
}
