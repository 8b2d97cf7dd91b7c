#pragma once
// Scrolls to a part of a page that is no list. Lists have a ScrollTo of their own.
#include "engine/ui/scroll.h"

// Brings the part's `pivot` (0: its upper edge, 0.5: its middle) to this fraction of the view, as far as the
// content reaches.
void ScrollTo(engine::ScrollArea& area, const engine::Object& part, float pivot = 0);
