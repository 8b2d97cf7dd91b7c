#pragma once
// How tests and tools use the interface: through the widgets, as a finger would. What stands in the way is
// thrown as an error that names it.
#include <string_view>

#include "engine/core/object.h"

namespace engine {

// Taps the first widget that carries the handler (with this constant, if one is given) and can be reached.
void Press(std::string_view handler, std::string_view value = "");
void PressBelow(Object& root, std::string_view handler, std::string_view value = "");
void Press(Object& widget);

}  // namespace engine
