#pragma once
// Opens the tips that explain goods. `anchor` is what the player has tapped; the tip points at it.
#include "framework/base.h"

namespace Utils::UI {

// Gems, equipment, relics, heroes and skins have screens of their own; everything else gets the small tip.
void OpenItemInfo(int32_t id, Ref<Object> anchor = {});
// Of a chest. Until it has been received, as this player would get them: keepsakes for a hero whom he has.
void ShowContents(const IntMap& goods, Ref<Object> anchor, bool received = false);

}  // namespace Utils::UI
