#include "data/social/mail_language.h"

#include "engine/services/localization.h"

int32_t GetLangTypeForServer() {
  using enum engine::Language;
  constexpr engine::Language kByNumber[] = {English, ChineseSimplified, ChineseTraditional, Japanese, Korean};
  const auto* found = std::ranges::find(kByNumber, engine::App::State<engine::Localization>().Current());
  return found == std::end(kByNumber) ? 0 : int32_t(found - kByNumber);
}
