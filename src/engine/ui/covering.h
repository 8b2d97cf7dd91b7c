#pragma once
// Which parts of the interface lie in or over others.
#include "engine/core/object.h"

namespace engine {

bool IsBelow(const Object* o, const Object& top);  // in the tree; an object is below itself
// The largest part of the tree that holds `o` and not `other`: a window or a panel, say.
Object& PartWithout(const Object* other, Object& o);
bool Covers(const Object* a, Object& b);  // whether `a` is drawn over `b` without being part of it

}  // namespace engine
