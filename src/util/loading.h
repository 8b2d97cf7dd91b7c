#pragma once
// What all may know about the change of scenes.

namespace Utils {

bool& IsLoading();  // from the beginning to the end of a change; notices wait for it
void TryGC();       // forgets templates that nobody holds; at most every 20 seconds of game time

}  // namespace Utils
