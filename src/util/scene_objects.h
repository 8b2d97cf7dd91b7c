#pragma once
// Steps with scene objects that screens and battles repeat.
#include <string>

#include "engine/core/object.h"

namespace Utils {

// Shows or hides an object, or that of a component; one that is missing is none of our business.
template <class T>
void SetObjActive(const engine::Ref<T>& one, bool active) {
  if (!one) return;
  if constexpr (std::is_base_of_v<engine::Component, T>)
    one->object().SetActive(active);
  else
    one->SetActive(active);
}

// Puts it onto its parent's place, not turned; SetParent onto that of a new parent.
void ResetLocalTF(engine::Object& object, bool resetScale = false);
void SetParent(engine::Object& object, engine::Object& parent, bool resetScale = false);

namespace EngineHelp {

// An active copy on its parent's place, in the template's own size. The template may be inactive.
engine::Object& Instantiate(const engine::Object& from, engine::Object& parent);
// At once; `noDel` stays.
void DestoryAllChild(engine::Object& parent, engine::Ref<engine::Object> noDel = {});
std::string GetFullName(const engine::Object& object);  // "Label<-Button<-", up to but without the root

}  // namespace EngineHelp
}  // namespace Utils
