#pragma once
// Simulated taps for tests and tools. They go through hit testing like a finger, and throw an error that
// names whatever covers the widget.
#include <optional>
#include <string_view>

#include "engine/core/object.h"

namespace engine {

// Taps the first widget that carries the handler (with this constant, if one is given) and can be reached.
void Press(std::string_view handler, std::string_view value = "");
void PressBelow(Object& root, std::string_view handler, std::string_view value = "");
void Press(Object& widget);

// Where a tap reaches the widget; nowhere when it is hidden, covered or scrolled out of view.
std::optional<Vec2> TapPoint(const Object& widget);
bool TapAt(Vec2 at);  // true when something took it as a click

}  // namespace engine
