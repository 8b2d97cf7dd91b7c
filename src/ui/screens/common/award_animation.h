#pragma once
// What the player has just received flies to the top bar, whose numbers run when it arrives.
#include "framework/base.h"

namespace Utils::UI {

// Ids of items; only currencies fly. Several pop-ups that close one after the other share one screen.
void OpenUIAwardAnimation(IntList items);

}  // namespace Utils::UI
