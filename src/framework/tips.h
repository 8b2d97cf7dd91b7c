#pragma once
// Toasts: a short line that rises, stays a moment and fades. They never take a touch.
#include <source_location>
#include <string>

namespace Utils::UI {
// `language`: the content is a key. The log says which line of the code has opened the toast.
void OpenUITips(std::string content, bool language,
                std::source_location by = std::source_location::current());
}  // namespace Utils::UI
