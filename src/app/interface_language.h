#pragma once
// The languages in which the game can be played. The player's choice is the setting "Language".
#include <optional>

#include "engine/services/localization.h"
#include "engine/ui/graphic.h"
#include "framework/base.h"

namespace LanguageSupport {

inline constexpr engine::Language kAll[] = {engine::Language::ChineseSimplified,
                                            engine::Language::ChineseTraditional, engine::Language::English,
                                            engine::Language::Japanese, engine::Language::Korean};
inline constexpr size_t DefaultSelect = 2;                 // of kAll
std::optional<size_t> IndexOf(engine::Language language);  // in kAll; empty: the game does not speak it

void InitLanguageSettings();  // at the launch: the player's choice, else the device's language

}  // namespace LanguageSupport

// Shows the name of the game in the player's language.
class ProcedureLoadingLogo : public Component {
 public:
  // In the order of LanguageSupport::kAll; where one is missing, the default shows.
  std::vector<Ref<engine::Label>> logoList;

 private:
  void OnEnable() override;
  DESCRIBE(logoList)
};
