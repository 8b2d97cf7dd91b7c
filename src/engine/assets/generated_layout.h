#pragma once
// Layouts for classes whose template nobody has drawn yet: a line for every described widget and a button for
// every action, shrunk until all of it can be seen and pressed. They are template text, read like any other.
#include <functional>
#include <string>

#include "engine/core/describe.h"
#include "engine/core/object.h"

namespace engine {

class Resources;

struct GeneratedLayout {
  std::string text;  // without a root line; empty when the class describes nothing to show
  float height = 0;
};
// `given` tells which fields and actions are placed already. A room of height 0 is as high as it must be.
GeneratedLayout GenerateLayout(Resources& store, const ClassEntry& type, Vec2 room,
                               const std::function<bool(std::string_view)>& given);

// A whole file: a screen, or a cell when it has a width.
std::string GenerateTemplate(Resources& store, const ClassEntry& type, float cell_width);

// How large an object of a template will be on the smallest canvas. A form stretches its direct children, so
// what has no size counts as large as its parent.
Vec2 RoomOf(const Object& o);

}  // namespace engine
