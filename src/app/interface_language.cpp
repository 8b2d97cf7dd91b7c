/*
 * Settles the language at launch and shows the logo that belongs to it. Both steps work with
 * positions in kAll, so logoList must keep the same order. The language has to be set before the
 * logo is enabled, since OnEnable reads it just once.
 */
#include "app/interface_language.h"

#include <algorithm>

#include "engine/services/settings.h"
#include "framework/constants.h"

REGISTER(ProcedureLoadingLogo);

using engine::Language;

std::optional<size_t> LanguageSupport::IndexOf(Language language) {
  const auto* found = std::find(std::begin(kAll), std::end(kAll), language);
  if (found == std::end(kAll)) return {};
  return size_t(found - std::begin(kAll));
}

void LanguageSupport::InitLanguageSettings() {
  auto& texts = App::State<engine::Localization>();
  auto& settings = App::State<engine::Settings>();
  const std::string key(Const::SettingKey::Language);
  // A choice that cannot be read leaves the language as it is.
  Language wanted = settings.Has(key) ? settings.Get(key, texts.Current()) : texts.system;
  // Without a supported language, simplified Chinese is stored as if chosen; a supported device
  // language is not stored.
  if (!IndexOf(wanted)) {
    wanted = Language::ChineseSimplified;
    settings.Set(key, wanted);
    settings.Save();
  }
  texts.SetCurrent(wanted);
  LogInfo("当前语言" + std::string(engine::NameOf(wanted)));
}

void ProcedureLoadingLogo::OnEnable() {
  const auto index = LanguageSupport::IndexOf(App::State<engine::Localization>().Current());
  if (!index || logoList.empty()) return;
  // With three logos, Korean (index 4) falls back to index 2, English.
  const bool there = *index < logoList.size() && logoList[*index];
  const size_t shown = there ? *index : LanguageSupport::DefaultSelect;
  for (size_t i = 0; i < logoList.size(); ++i)
    if (logoList[i]) logoList[i]->object().SetActive(i == shown);
}
