#pragma once
// What a "Copy" button does.
#include <string>

namespace Utils::UI {

// Puts the text on the clipboard and confirms with a toast. Does nothing for an empty text.
void CopyText(const std::string& text);

}  // namespace Utils::UI
