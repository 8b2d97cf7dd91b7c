// Object: deep copies, which is how templates are instantiated.
#include "engine/core/describe.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"

namespace engine {

// Copies a single object and creates its components, still with default fields. `copies` and
// `pairs` record which copy belongs to which original, for the later pass in CopyDetached.
static Own<Object> CopyTree(const Object& from, CopyMap& copies,
                            std::vector<std::pair<Component*, const Component*>>& pairs) {
  auto own = MakeOwn<Object>(from.name);
  Object& copy = *own;
  copies.Add(&from, &copy);
  copy.tag = from.tag;
  copy.layer = from.layer;
  copy.alpha = from.alpha;
  copy.clips = from.clips;
  copy.z = from.z;
  copy.SetAnchoring(from.anchoring());
  copy.SetLocalAngle(from.LocalAngle());
  copy.SetLocalScale(from.LocalScale());
  copy.SetTurned(from.Turned());
  for (auto& c : from.components()) {
    const ClassEntry& entry = c->Class();
    // Instantiation needs a registered class that can be made; otherwise the whole copy fails
    // here, before any hook has run.
    if (!entry.make) throw Missing("a way to make " + std::string(entry.name));
    Own<Component> clone(dynamic_cast<Component*>(entry.make()));
    copies.Add(c.get(), clone.get());
    pairs.push_back({clone.get(), c.get()});
    copy.Add(std::move(clone));
  }
  return own;
}

Own<Object> Object::CopyDetached(const Object& from) {
  CopyMap copies;
  std::vector<std::pair<Component*, const Component*>> pairs;
  auto tree = [&](auto& self, const Object& o) -> Own<Object> {
    auto copy = CopyTree(o, copies, pairs);
    copy->active_ = o.active_;
    for (auto& child : o.children_)
      if (!child->transient) {
        auto below = self(self, *child);
        // Linked by hand and without Refresh, so the copy stays out of the tree and no hook runs.
        below->parent_ = copy.get();
        copy->children_.push_back(std::move(below));
      }
    return copy;
  };
  auto copy = tree(tree, from);
  // Fields wait until the whole tree exists, so that a reference to an object or component further
  // down already finds its copy in `copies`.
  for (auto [to, original] : pairs) {
    to->enabled_ = original->enabled_;
    for (auto& f : original->Class().fields())
      CopyValue(f.type(), f.In(dynamic_cast<void*>(to)), f.In(dynamic_cast<const void*>(original)), copies);
  }
  return copy;
}

Object& Object::Copy(const Object& from, Object* parent, bool active) {
  auto own = CopyDetached(from);
  Object& copy = *own;
  // A template that is itself inactive stays so, even when `active` is true.
  copy.active_ &= active;
  copy.name += "(Clone)";
  copy.parent_ = parent ? parent : &App::State<Scene>().world();
  copy.parent_->children_.push_back(std::move(own));
  copy.Moved();
  // Comes last, so the hooks see the final name, parent and field values.
  copy.Refresh();
  return copy;
}

}  // namespace engine
