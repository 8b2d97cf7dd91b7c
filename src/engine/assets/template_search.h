#pragma once
// Questions that editing tools ask about a template: which objects carry a class, what lies at a path, and
// which fields refer to an object. Read the template with Resources::Get and pass its root. A path is the
// names from the root down, the root's own first: "Panel/Button".
#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/object.h"

namespace engine {

std::string PathInTemplate(const Object& root, const Object& object);

// The paths of the objects with a component of this registered class or a derived one, in file order.
std::vector<std::string> FindObjectsWithClass(const Object& root, std::string_view class_name);

// The first object at a path, or null. Its components() tell what it carries.
const Object* FindObjectAtPath(const Object& root, std::string_view path);

// For each object whose components refer to the target or to one of its components: its path, and the names
// of these fields.
OrderedMap<std::string, StringList> FindReferences(const Object& root, const Object& target);

}  // namespace engine
