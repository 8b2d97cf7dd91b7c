// The dictionaries: every language says the same things and leaves the same places for numbers.
#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <set>

#include "engine/core/content.h"
#include "engine/core/text.h"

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
  for (auto& file : std::filesystem::recursive_directory_iterator(ContentPath(""))) {
    if (file.path().extension() != ".prefab") continue;
    const std::string text = ReadFile(file.path().string()).value_or("");
    constexpr std::string_view kField = "LanguageKey=";
    for (size_t i = text.find(kField); i != text.npos; i = text.find(kField, i + 1)) {
      const size_t from = i + kField.size();
      const std::string key = text.substr(from, text.find_first_of(" \n", from) - from);
      if (!english.contains(key)) faults += file.path().filename().string() + ": no text " + key + "\n";
    }
  }
  EXPECT_EQ(faults, "");
}
