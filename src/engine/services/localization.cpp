/*
 * Maps language codes to a Language and keeps one table of texts per language, answering a key
 * from the first table that has it. Raw and Fill both look up through Find, which walks the order
 * that Fallbacks gives. A key found nowhere goes to Absent, which records it and returns a visible
 * marker instead of a text. Fill also isolates arguments written against the reading direction
 * before they reach Format. SetCurrent changes which tables are asked and which arguments are
 * isolated, but loads nothing.
 */
#include "engine/services/localization.h"

#include <algorithm>

#include "engine/core/text.h"
#include "engine/services/events.h"

namespace engine {
namespace {

// Such an argument is set apart: a Latin name at the start of an Arabic text would turn the whole text.
bool RunsAgainst(Language language, const std::string& argument) {
  const bool to_left = language == Language::Arabic || language == Language::Hebrew;
  const auto ascii = [](char c) { return static_cast<unsigned char>(c) < 0x80; };
  // Pure ASCII holds no Arabic or Hebrew letter, so a left-to-right language can skip decoding. In
  // a right-to-left language ASCII letters are just what is sought.
  if (!to_left && std::all_of(argument.begin(), argument.end(), ascii)) return false;
  // The ranges below are code points, and one letter may take several UTF-8 bytes.
  const std::u32string letters = Decode(argument);
  return std::any_of(letters.begin(), letters.end(), [&](char32_t c) {
    const bool arabic = (c >= 0x590 && c < 0x900) || (c >= 0xfb1d && c < 0xfeff);
    // Digits, ASCII punctuation and the symbols from 0x2000 to 0x2e7f count for neither side. So
    // "42" is left alone in every language, while "Bob" is isolated in an Arabic text.
    const bool other =
        (c < 0x80 && isalpha(int(c))) || (c >= 0xc0 && !arabic && !(c >= 0x2000 && c < 0x2e80));
    return to_left ? other : arabic;
  });
}

}  // namespace

Language LanguageOf(std::string_view code) {
  // The first that fits: regions stand before their language.
  static constexpr std::pair<std::string_view, Language> kCodes[] = {
      {"zh_TW", Language::ChineseTraditional},
      {"zh_HK", Language::ChineseTraditional},
      {"zh_MO", Language::ChineseTraditional},
      {"zh_Hant", Language::ChineseTraditional},
      {"zh", Language::ChineseSimplified},
      {"pt_BR", Language::PortugueseBrazil},
      {"pt", Language::PortuguesePortugal},
      {"ar", Language::Arabic},
      {"cs", Language::Czech},
      {"da", Language::Danish},
      {"nl", Language::Dutch},
      {"en", Language::English},
      {"fi", Language::Finnish},
      {"fr", Language::French},
      {"de", Language::German},
      {"el", Language::Greek},
      {"he", Language::Hebrew},
      {"hu", Language::Hungarian},
      {"id", Language::Indonesian},
      {"it", Language::Italian},
      {"ja", Language::Japanese},
      {"ko", Language::Korean},
      {"nb", Language::Norwegian},
      {"no", Language::Norwegian},
      {"pl", Language::Polish},
      {"ro", Language::Romanian},
      {"ru", Language::Russian},
      {"es", Language::Spanish},
      {"sv", Language::Swedish},
      {"th", Language::Thai},
      {"tr", Language::Turkish},
      {"uk", Language::Ukrainian},
      {"vi", Language::Vietnamese},
  };
  // "pt-BR" and "pt_BR" must meet the same entry, and "zh-Hant-TW" must reach "zh_Hant".
  const std::string plain = Replace(std::string(code), "-", "_");
  for (auto& [start, language] : kCodes) {
    // The entry must end where the code ends or before a non-letter: "en_US" fits "en", but "fil"
    // does not fit "fi". The size is compared first, so that the index stays in range.
    const bool whole = plain.size() == start.size() ||
                       (plain.size() > start.size() && !isalpha(uint8_t(plain[start.size()])));
    if (whole && EqualNoCase(std::string_view(plain).substr(0, start.size()), start)) return language;
  }
  return Language::Unspecified;
}

void Localization::SetCurrent(Language language) {
  if (language == current_) return;
  // Set before the event is fired, so that a listener which looks up texts gets the new language.
  current_ = language;
  Fire(LanguageChanged{language});
}

bool Localization::Add(Language language, std::string key, std::string text) {
  // The table is created with the first text of its language. Absent relies on this to tell an
  // empty start from a missing key.
  return texts_[language].emplace(std::move(key), std::move(text)).second;
}

// For Traditional Chinese this gives Traditional, Simplified, English; for French it gives French,
// French, English. A repeated language costs one more failed lookup and changes no result.
std::array<Language, 3> Localization::Fallbacks() const {
  const bool traditional = current_ == Language::ChineseTraditional;
  return {current_, traditional ? Language::ChineseSimplified : current_, Language::English};
}

// The pointer leads into the table and holds until that language is cleared; adding more texts
// does not move it.
const std::string* Localization::Find(const std::string& key) const {
  for (Language language : Fallbacks()) {
    const auto texts = texts_.find(language);
    if (texts == texts_.end()) continue;
    const auto text = texts->second.find(key);
    if (text != texts->second.end()) return &text->second;
  }
  return nullptr;
}

// Works from const lookups because missing_ is mutable. As a set it holds a key once, however
// often it is asked for.
std::string Localization::Absent(const std::string& key) const {
  if (!texts_.empty()) missing_.insert(key);  // else the game has only begun
  return "<NoKey>" + key;
}
std::string Localization::Raw(const std::string& key) const {
  auto* text = Find(key);
  return text ? *text : Absent(key);
}
std::string Localization::Fill(const std::string& key, const std::vector<std::string>& arguments) const {
  auto* text = Find(key);
  if (!text) return Absent(key);
  auto guarded = arguments;
  // U+2068 and U+2069 enclose a stretch that is laid out by its own first strong letter, without
  // turning the text around it.
  for (auto& a : guarded)
    if (RunsAgainst(current_, a)) a = "\u2068" + a + "\u2069";
  return Format(*text, guarded);
}

}  // namespace engine
