#pragma once
// Object templates as fields: a Prefab is a tree that only serves to be copied, an Asset is one shared,
// constant component that many users read. Both are written in .prefab files.
#include <memory>

#include "engine/core/describe.h"
#include "engine/core/object.h"

namespace engine {

struct Prefab {
  using Target = Object;
  std::shared_ptr<const Object> root;
  explicit operator bool() const { return bool(root); }
  // A new object from the template, below a parent or in the world.
  Object& New(Object* parent = nullptr, bool active = true) const {
    if (!root) throw Missing("a template");
    return Object::Copy(*root, parent, active);
  }
};

template <class T>
struct Asset {
  using Target = T;
  std::shared_ptr<const Object> root;
  explicit operator bool() const { return root && root->Find<T>(); }
  const T& operator*() const {
    if (!root) throw Missing(ShortName(typeid(T)));
    return root->Get<T>();
  }
  const T* operator->() const { return &**this; }
};

}  // namespace engine
