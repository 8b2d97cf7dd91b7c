#pragma once
// The state of a scene change, for code outside the procedures.

namespace Utils {

bool& IsLoading();  // from the beginning to the end of a change; notices wait for it

// ---- Unused: nothing in the game calls these
void TryGC();  // unloads unreferenced templates, at most every 20 seconds of game time

}  // namespace Utils
