#pragma once
// Shared by the sources of Component, Object and Scene.
#include "engine/core/object.h"

namespace engine {

// Runs a hook of a component, and logs what it throws under the names of both.
template <class F>
void CallHook(Component& c, const char* hook, F call) {
  try {
    call();
  } catch (...) {
    LogCurrentException(ShortName(typeid(c)) + "." + hook);
  }
}

}  // namespace engine
