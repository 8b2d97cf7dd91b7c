// Component: default hooks, enabling and removal.
#include <algorithm>

#include "engine/core/call_hook.h"
#include "engine/core/describe.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"

namespace engine {

void Component::OnTriggerEnter(Collider&) {}
void Component::OnTriggerStay(Collider&) {}
void Component::OnTriggerExit(Collider&) {}
void Component::OnCollisionEnter(Collider&) {}
void Component::OnCollisionStay(Collider&) {}

const ClassEntry* Component::FindClass() const { return ClassEntry::Find(typeid(*this)); }
const ClassEntry& Component::Class() const {
  if (auto* entry = FindClass()) return *entry;
  throw Missing("REGISTER(" + ShortName(typeid(*this)) + ")");
}
// The wish is remembered even without an object. The scene enables the component only while its
// object is in the tree; otherwise it is told to disable it.
void Component::SetEnabled(bool on) {
  enabled_ = on;
  if (object_)
    on && object_->in_tree_ ? App::State<Scene>().Enable(*this) : App::State<Scene>().Disable(*this);
}
void Component::Remove() {
  Object& o = *object_;
  App::State<Scene>().Disable(*this);
  // created_ is cleared before the call, so a Remove from within OnDestroy does not run the hook
  // again.
  if (std::exchange(created_, false)) CallHook(*this, "OnDestroy", [&] { OnDestroy(); });
  auto it =
      std::find_if(o.components_.begin(), o.components_.end(), [this](auto& c) { return c.get() == this; });
  // Such a nested Remove has already taken it off the list.
  if (it == o.components_.end()) return;
  // Taken out first, so that it ends when the list no longer holds it.
  auto own = std::move(*it);  // ended at the end of this scope
  o.components_.erase(it);
  o.found_.clear();
}

}  // namespace engine
