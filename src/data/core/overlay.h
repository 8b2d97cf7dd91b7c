#pragma once
// The overlay that blocks input during a server call. Locks are not counted: only release a lock you took.

namespace Overlay {

void Lock(float spinner_after);  // blocks input at once; the spinner follows after these seconds
void Release();                  // does nothing during a login, which releases it at its end

}  // namespace Overlay
