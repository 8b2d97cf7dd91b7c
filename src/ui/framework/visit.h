#pragma once
// Opens a screen for a player who has tapped its entry. The caller need not know the type of its parameter.
#include <any>
#include <string_view>

#include "framework/base.h"

namespace Utils::UI {

// Stands for the default-constructed parameter of whatever type the screen takes, or for none.
struct DefaultParameter {};

// Without a parameter the screen gets its default. `loading` shows until the screen has opened.
void Visit(std::string_view screen, std::any parameter = {}, Ref<Object> loading = {});

}  // namespace Utils::UI
