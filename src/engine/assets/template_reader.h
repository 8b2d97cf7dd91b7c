#pragma once
// Parses one .prefab file into a tree of objects. A faulty line is reported with file and line, and parsing
// goes on.
#include <string>
#include <string_view>

#include "engine/core/object.h"

namespace engine {

class Resources;

// Returns null when the file holds no object. Faults go to the store, which also resolves nested templates.
Own<Object> ReadTemplate(Resources& store, std::string_view path, std::string text);

}  // namespace engine
