/*
 * Both directions read one array, so a language's number is its position there, 4 for Korean;
 * reordering the entries would change the number sent with mail requests.
 */
#include "data/social/mail_language.h"

namespace {

using enum engine::Language;
constexpr engine::Language kByNumber[] = {English, ChineseSimplified, ChineseTraditional, Japanese, Korean};

}  // namespace

int32_t GetLangTypeForServer() {
  const auto* found = std::ranges::find(kByNumber, engine::App::State<engine::Localization>().Current());
  return found == std::end(kByNumber) ? 0 : int32_t(found - kByNumber);
}

engine::Language MailLanguageOf(int32_t langType) {
  return langType >= 0 && langType < std::ssize(kByNumber) ? kByNumber[langType] : English;
}
