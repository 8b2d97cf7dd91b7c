/*
 * Reads dictionary files into the engine's localization, either for the running game or into a
 * separate object. Both ways go through Load, which finds the file of a language and has ParseData
 * split it into keys and texts.
 */
#include "framework/loading/dictionaries.h"

#include <set>

#include "engine/core/app.h"
#include "engine/core/content.h"
#include "engine/core/text.h"

using engine::Language;

std::string CsvLocalizationHelper::ParseData(engine::Localization& to, Language language,
                                             std::string_view text) {
  const auto lines = engine::Split(text, '\n');
  // Index 4 is the fifth line, the first after the header; messages add 1 to give the line as an
  // editor counts it.
  for (size_t i = 4; i < lines.size(); ++i) {
    const auto columns = engine::Split(lines[i], '*');
    // Blank lines, and lines without a key or a text column, are passed over without an error.
    if (columns.size() < 3 || columns[1].empty()) continue;
    if (!to.Add(language, std::string(columns[1]), engine::Replace(std::string(columns[2]), "\\n", "\n")))
      return "line " + std::to_string(i + 1) + ": a second text for " + std::string(columns[1]);
  }
  return "";
}

namespace {

// Reads the dictionary of `language` as the texts of `slot`.
bool Load(Language language, engine::Localization& texts, Language slot) {
  const std::string file = "Index/Localization/" + engine::NameOf(language) + "/Dictionaries/Default.txt";
  const auto text = engine::ReadFile(engine::ContentPath(file));
  if (!text && language != Language::English) return true;
  // Comes after the test for a missing file, so a language without one leaves its slot as it was.
  texts.Clear(slot);
  const std::string failure =
      text ? CsvLocalizationHelper::ParseData(texts, slot, *text) : "there is no such file";
  if (!failure.empty()) engine::LogError("load language error:" + file + " " + failure);
  return failure.empty();
}

}  // namespace

bool LoadDictionaries() {
  auto& texts = engine::App::State<engine::Localization>();
  const auto fallbacks = texts.Fallbacks();
  bool loaded = true;
  // The set reads a language once even if it is listed twice, and &= still loads the rest after
  // one has failed.
  for (Language language : std::set(fallbacks.begin(), fallbacks.end()))
    loaded &= Load(language, texts, language);
  return loaded;
}

engine::Localization ReadDictionary(Language language) {
  engine::Localization texts;
  Load(language, texts, texts.Current());
  return texts;
}
