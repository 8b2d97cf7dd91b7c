// The dictionaries: every language says the same things and leaves the same places for numbers.
#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <set>

#include "engine/core/content.h"
#include "engine/core/text.h"
#include "errors.pb.h"
#include "protocol/process_err_code.h"

using namespace engine;

namespace {

using Texts = std::map<std::string, std::string, std::less<>>;

Texts ReadTexts(const std::string& language, std::string& faults) {
  Texts texts;
  const std::string file =
      ReadFile(ContentPath("Index/Localization/" + language + "/Dictionaries/Default.txt")).value_or("");
  int line = 0;
  for (auto row : Split(file, '\n')) {
    if (++line <= 4 || row.empty()) continue;
    auto cells = Split(row, '*');  // note, key, text
    if (cells.size() != 3 || cells[1].empty() || !texts.emplace(cells[1], cells[2]).second)
      faults += language + ":" + std::to_string(line) + ": three columns, each key once\n";
  }
  return texts;
}

std::set<std::string> Places(std::string_view text) {  // {0}, {1} and so on
  std::set<std::string> places;
  for (size_t i = text.find('{'); i != text.npos; i = text.find('{', i + 1))
    places.emplace(text.substr(i, 3));
  return places;
}

// `how` gets the name and the text of each file below the content's folder that ends so.
template <class F>
void EachFile(const char* folder, std::set<std::string> endings, F how) {
  for (auto& file : std::filesystem::recursive_directory_iterator(ContentPath(folder)))
    if (endings.contains(file.path().extension().string()))
      how(file.path().filename().string(), ReadFile(file.path().string()).value_or(""));
}

}  // namespace

TEST(ContentTexts, LanguagesAgree) {
  std::string faults;
  Texts english = ReadTexts("English", faults);
  ASSERT_FALSE(english.empty());
  Texts chinese = ReadTexts("ChineseSimplified", faults);
  for (auto& [key, text] : english)
    if (auto it = chinese.find(key); it == chinese.end() || Places(it->second) != Places(text))
      faults += key + ": missing in ChineseSimplified, or with other places for numbers\n";
  for (auto& [key, text] : chinese)
    if (!english.contains(key)) faults += key + ": missing in English\n";

  EXPECT_EQ(faults, "");
}

TEST(ContentTexts, TemplatesNameTextsThatExist) {
  std::string faults;
  const Texts english = ReadTexts("English", faults);
  EachFile("", {".prefab"}, [&](const std::string& file, const std::string& text) {
    for (const std::string_view field : {"LanguageKey=", " title=", "captionKey=", "DescKey="})
      for (size_t i = text.find(field); i != text.npos; i = text.find(field, i + 1)) {
        const size_t from = i + field.size();
        const std::string key = text.substr(from, text.find_first_of(" \n", from) - from);
        if (!key.starts_with('@') && !english.contains(key)) faults += file + ": no text " + key + "\n";
      }
  });
  EXPECT_EQ(faults, "");
}

TEST(ContentTexts, CodeNamesTextsThatExist) {
  std::string faults;
  const Texts english = ReadTexts("English", faults);
  EachFile("../src", {".cpp"}, [&](const std::string& file, const std::string& text) {
    for (const std::string_view call : {"GetLanguageText(", "OpenUITips(", "SetText("})
      for (size_t i = text.find(call); i != text.npos; i = text.find(call, i + 1)) {
        const size_t from = text.find('"', i) + 1, to = text.find('"', from);
        if (from > text.find_first_of(");", i)) continue;  // no text of its own
        const std::string_view after = std::string_view(text).substr(to + 1);
        const bool whole = after.starts_with(',') || after.starts_with(')');  // not the start of a key
        const std::string key = text.substr(from, to - from);
        if (whole && !key.empty() && !after.starts_with(", false") && !english.contains(key))
          faults += file + ": no text " + key + "\n";
      }
  });
  EXPECT_EQ(faults, "");
}

TEST(ContentTexts, EveryRefusalIsWorded) {
  std::string faults;
  const Texts english = ReadTexts("English", faults);
  const ProcessErrCode wording;
  const auto& codes = *proto::errors::err_descriptor();
  for (int i = 0; i < codes.value_count(); ++i)
    if (!english.contains(wording.GetErrString(codes.value(i)->number())))
      faults += codes.value(i)->name() + ": no text\n";
  EXPECT_EQ(faults, "");
}
