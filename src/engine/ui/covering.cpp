/*
 * Compares places in the object tree by climbing from an object through its parents.
 */
#include "engine/ui/covering.h"

namespace engine {

bool IsBelow(const Object* o, const Object& top) {
  while (o && o != &top) o = o->parent();
  return o;
}

Object& PartWithout(const Object* other, Object& o) {
  Object* part = &o;
  while (part->parent() && !IsBelow(other, *part->parent())) part = part->parent();
  return *part;
}

bool Covers(const Object* a, Object& b) {
  if (!a || IsBelow(a, b) || IsBelow(&b, *a)) return false;
  // Lifts both to siblings under one parent, where the higher index is drawn later.
  const Object& under = PartWithout(a, b);
  if (!under.parent()) return true;  // has left the interface
  while (a->parent() != under.parent()) a = a->parent();
  return a->SiblingIndex() > under.SiblingIndex();
}

}  // namespace engine
