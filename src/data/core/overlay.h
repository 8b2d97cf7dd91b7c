#pragma once
// The overlay of server calls. It does not count, so only who raised it may release it.

namespace Overlay {

void Lock(float spinner_after);  // takes touches at once; the spinner shows after so many seconds
void Release();                  // while a login runs it stays: the login itself ends it

}  // namespace Overlay
