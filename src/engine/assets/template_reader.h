#pragma once
// Reads one .prefab file into a tree of objects. What is wrong in a line is reported with file and line; the
// rest of the file still counts.
#include <string>
#include <string_view>

#include "engine/core/object.h"

namespace engine {

class Resources;

// Empty when the file holds no object. Faults go to the store, which also gives the templates that it names.
Own<Object> ReadTemplate(Resources& store, std::string_view path, std::string text);

}  // namespace engine
