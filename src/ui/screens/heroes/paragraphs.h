#pragma once
// Stories and descriptions of weapons write a line break as "/n".
#include "util/text.h"

// Returns the key's text with each mark replaced.
inline std::string WithLineBreaks(const std::string& key, std::string_view replacement = "\n") {
  constexpr std::string_view kMark = "/n";
  std::string text = Utils::Text::GetLanguageText(key);
  for (size_t at = text.find(kMark); at != text.npos; at = text.find(kMark, at))
    text.replace(at, kMark.size(), replacement);
  return text;
}
