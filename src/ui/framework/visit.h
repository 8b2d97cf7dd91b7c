#pragma once
// Opens a screen for a player who has tapped its entry. One that this version of the game does not have yet
// is no error: the player reads that it is not open.
#include <any>
#include <string_view>

#include "framework/base.h"

namespace Utils::UI {

// `loading` shows until the screen has opened.
void Visit(std::string_view screen, std::any parameter = {}, Ref<Object> loading = {});

}  // namespace Utils::UI
