#pragma once
// The languages in which tests open the game's screens.
#include <cstdlib>
#include <vector>

#include "app/interface_language.h"
#include "engine/core/describe.h"
#include "engine/core/text.h"

// English and simplified Chinese, in which every new text is written. LANGUAGES=all, or
// LANGUAGES=Japanese,Korean, asks for others.
inline std::vector<engine::Language> TestedLanguages() {
  const std::string_view wanted = std::getenv("LANGUAGES") ? std::getenv("LANGUAGES") : "";
  if (wanted.empty()) return {engine::Language::English, engine::Language::ChineseSimplified};
  std::vector<engine::Language> languages;
  for (const engine::Language language : LanguageSupport::kAll)
    for (const std::string_view name : engine::Split(wanted, ','))
      if (name == "all" || name == engine::NameOf(language)) languages.push_back(language);
  return languages;
}
