#pragma once
// The state of a scene change, for code outside the procedures.

namespace Utils {

bool& IsLoading();  // from the beginning to the end of a change; notices wait for it

}  // namespace Utils
