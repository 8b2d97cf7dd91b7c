#pragma once
// Setters for label texts. A null label is ignored.
//
//   SetText(title, "Common_Left", 3);           the text of a key, in the player's language
//   SetTextEx(count, "x" + n);                  as it is
//   SetTextEx(name, Plain(guild.name));         typed by a player
//   SetText(line, "Guild_LeaderIs", Plain(name));
#include <string>
#include <string_view>
#include <vector>

#include "engine/services/localization.h"
#include "engine/ui/graphic.h"
#include "framework/base.h"

namespace TextExtend {

void Localize(const Ref<engine::Label>& label, const std::string& key, std::vector<std::string> arguments);
// Sets a localized text, which updates when the language changes. An empty key changes nothing.
template <class... A>
void SetText(const Ref<engine::Label>& label, const std::string& key, const A&... arguments) {
  Localize(label, key, {engine::Localization::Text(arguments)...});
}
void SetTextEx(const Ref<engine::Label>& label, std::string content);

// Escapes rich-text tags in player-typed text: a name like "<size=400>" must not cover the screens of a whole
// guild.
std::string Plain(std::string_view typed);

}  // namespace TextExtend
