/*
 * A label shows either the text of a key or plain content. Localize keeps key and arguments in a
 * LanguagesText beside the label, adding one at first use, and SetTextEx takes the key away again.
 */
#include "ui/framework/text_extend.h"

#include "engine/core/text.h"
#include "ui/framework/languages_text.h"

void TextExtend::Localize(const Ref<engine::Label>& label, const std::string& key,
                          std::vector<std::string> arguments) {
  if (!label || key.empty()) return;
  auto* text = label->object().Find<LanguagesText>();
  if (!text) text = &label->object().Add<LanguagesText>();
  text->LanguageKey = key;
  text->arguments = std::move(arguments);
  text->UpdateText();
}

void TextExtend::SetTextEx(const Ref<engine::Label>& label, std::string content) {
  if (!label) return;
  // A key left here would let a later change of language replace the new content.
  if (auto* text = label->object().Find<LanguagesText>()) text->LanguageKey.clear();
  label->text = std::move(content);
}

std::string TextExtend::Plain(std::string_view typed) {
  // No tag begins with this character, and it is not seen.
  return engine::Replace(std::string(typed), "<", "<\ufeff");
}
