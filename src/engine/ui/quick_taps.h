#pragma once
// Ignores taps that were meant for something else: whoever taps twice, or goes on tapping, has not yet seen
// that a window has opened or closed under his finger. What lies there now does not get these taps.
#include "engine/ui/pointer.h"

namespace engine {

void FeedTap(Pointers& pointers, Touch end);     // passes on a finger that lifts; cancels such a tap
void NoteClick(const Ref<Object>& to, Vec2 at);  // to be called before a click is sent

}  // namespace engine
