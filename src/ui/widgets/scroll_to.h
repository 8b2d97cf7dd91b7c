#pragma once
// Scrolls to a part of a page that is no list. Lists have a ScrollTo of their own.
#include "engine/ui/scroll.h"

void ScrollTo(engine::ScrollArea& area, const engine::Object& part);  // its upper edge to the top
