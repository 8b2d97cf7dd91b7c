#include "util/scene_objects.h"

using engine::Object;
using engine::Ref;

namespace Utils {

void ResetLocalTF(Object& object, bool resetScale) {
  object.SetLocalPosition({});
  object.SetLocalAngle(0);
  if (resetScale) object.SetLocalScale(1);
}
void SetParent(Object& object, Object& parent, bool resetScale) {
  object.SetParent(&parent);
  ResetLocalTF(object, resetScale);
}

namespace EngineHelp {

Object& Instantiate(const Object& from, Object& parent) {
  Object& copy = Object::Copy(from, &parent, false);
  ResetLocalTF(copy);
  copy.SetActive(true);
  return copy;
}

void DestoryAllChild(Object& parent, Ref<Object> noDel) {
  std::vector<Ref<Object>> all;
  for (auto& child : parent.children()) all.push_back(child.get());
  for (auto& child : all)  // a farewell may end others
    if (child && child != noDel) child->DestroyNow();
}

std::string GetFullName(const Object& object) {
  std::string names;
  for (const Object* o = &object; o->parent(); o = o->parent()) names += o->name + "<-";
  return names;
}

}  // namespace EngineHelp
}  // namespace Utils
