#pragma once
// Helpers for scene objects, shared by screens and battles.
#include <string>

#include "engine/core/object.h"

namespace Utils {

// Shows or hides an object, or a component's object. Null is ignored.
template <class T>
void SetObjActive(const engine::Ref<T>& one, bool active) {
  if (!one) return;
  if constexpr (std::is_base_of_v<engine::Component, T>)
    one->object().SetActive(active);
  else
    one->SetActive(active);
}

// Resets the local position and rotation; SetParent does so below a new parent.
void ResetLocalTF(engine::Object& object, bool resetScale = false);
void SetParent(engine::Object& object, engine::Object& parent, bool resetScale = false);

namespace EngineHelp {

// Creates an active copy at its parent's position, with the template's scale. The template may be inactive.
engine::Object& Instantiate(const engine::Object& from, engine::Object& parent);
// Destroys them immediately, except `noDel`.
void DestoryAllChild(engine::Object& parent, engine::Ref<engine::Object> noDel = {});
std::string GetFullName(const engine::Object& object);  // "Label<-Button<-", up to but without the root

}  // namespace EngineHelp
}  // namespace Utils
