#pragma once
// Bounds for those numbers in templates that decide how much memory or time drawing takes.
#include <string_view>

#include "engine/core/object.h"

namespace engine {

// Throws when `text`, one number or two with a comma, is out of bounds for this field of the component.
void CheckFieldLimits(const Component& component, std::string_view field, std::string_view text);

}  // namespace engine
