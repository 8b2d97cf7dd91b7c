#pragma once
// Ignores taps that were meant for something else. Whoever taps twice, or goes on tapping, has not yet seen
// that a window has opened or closed under his finger. And what comes into view by itself, such as a pop-up
// or a page over a fight, takes none in its first half second where something else took them before.
#include "engine/ui/pointer.h"

namespace engine {

void FeedTap(Pointers& pointers, Touch end);     // passes on a finger that lifts; cancels such a tap
void NoteClick(const Ref<Object>& to, Vec2 at);  // to be called before a click is sent

// What appears within half a second after a click answers it, and takes taps at once.
void NoteAnswer(double asked);  // so does what appears now, if it was asked for in that time
void NoteUnasked();  // but what appears now comes by itself, and takes no taps on free ground either

}  // namespace engine
