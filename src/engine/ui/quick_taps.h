#pragma once
// Quick taps mean what lay there at the first one. Whoever taps twice, or goes on tapping, has not yet seen
// that a window has opened or closed under his finger: what lies there now does not hear these taps.
#include "engine/ui/pointer.h"

namespace engine {

void FeedTap(Pointers& pointers, Touch end);     // a finger lifts; cancelled if it is such a tap
void NoteClick(const Ref<Object>& to, Vec2 at);  // hears of every click before it is sent

}  // namespace engine
