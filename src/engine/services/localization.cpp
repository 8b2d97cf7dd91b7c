#include "engine/services/localization.h"

#include "engine/core/text.h"
#include "engine/services/events.h"

namespace engine {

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
  const std::string plain = Replace(std::string(code), "-", "_");
  for (auto& [start, language] : kCodes) {
    const bool whole =
        plain.size() == start.size() || (plain.size() > start.size() && !isalpha(plain[start.size()]));
    if (whole && EqualNoCase(std::string_view(plain).substr(0, start.size()), start)) return language;
  }
  return Language::Unspecified;
}

void Localization::SetCurrent(Language language) {
  if (language == current_) return;
  current_ = language;
  Fire(LanguageChanged{language});
}

bool Localization::Add(Language language, std::string key, std::string text) {
  return texts_[language].emplace(std::move(key), std::move(text)).second;
}

const std::string* Localization::Find(const std::string& key) const {
  for (Language language : {current_, Language::English}) {
    const auto texts = texts_.find(language);
    if (texts == texts_.end()) continue;
    const auto text = texts->second.find(key);
    if (text != texts->second.end()) return &text->second;
  }
  return nullptr;
}

std::string Localization::Raw(const std::string& key) const {
  auto* text = Find(key);
  return text ? *text : "<NoKey>" + key;
}
std::string Localization::Fill(const std::string& key, const std::vector<std::string>& arguments) const {
  auto* text = Find(key);
  return text ? Format(*text, arguments) : "<NoKey>" + key;
}

}  // namespace engine
