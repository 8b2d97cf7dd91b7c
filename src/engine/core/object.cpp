// Object: lifetime, activation and the tree. See also object_copy.cpp and object_transform.cpp.
#include "engine/core/object.h"

#include <algorithm>

#include "engine/core/call_hook.h"
#include "engine/core/scene.h"

namespace engine {
namespace {

// Hooks may add, remove and destroy anything, so indices shift. Repeats the pass over the list until no
// element needs the call any more.
template <class T, class Needs, class Call>
void Settle(const std::vector<Own<T>>& list, Needs needs, Call call) {
  // Ends only after a full pass in which `needs` held for no element, so `call` must make it false
  // for the one it is given, or the loop never ends.
  for (bool again = true; again;) {
    again = false;
    for (size_t i = 0; i < list.size(); ++i)
      if (needs(*list[i])) {
        again = true;
        call(*list[i]);
      }
  }
}

}  // namespace

Component& Object::Add(Own<Component> component) {
  Component& c = *component;
  c.object_ = this;
  components_.push_back(std::move(component));
  // Find caches misses too: a null stored before this call would go on hiding the new component.
  found_.clear();
  if (in_tree_) App::State<Scene>().Enable(c);
  return c;
}

// ---- lifetime

Object& Object::New(std::string name, Object* parent, bool active) {
  auto own = MakeOwn<Object>(std::move(name));
  Object& o = *own;
  o.active_ = active;
  o.parent_ = parent ? parent : &App::State<Scene>().world();
  // The object stands among its siblings before Refresh, because the hooks that Refresh runs may
  // already look for it or destroy it.
  o.parent_->children_.push_back(std::move(own));
  o.Refresh();
  return o;
}

void Object::SetActive(bool active) {
  if (active_ == active) return;
  active_ = active;
  Refresh();
}

// Looks only at the parent's flag, not further up, so a parent's `in_tree_` has to be up to date
// before its children are refreshed.
bool Object::BelongsInTree() const { return active_ && parent_ && parent_->in_tree_ && !finishing_; }
void Object::Refresh() {
  const bool on = BelongsInTree();
  if (on == in_tree_) return;
  // Set before any hook runs. If a hook switches the object back, the nested Refresh does the
  // whole job and `holds` turns false, which ends both loops here.
  in_tree_ = on;
  if (on) appeared_ = Now().real;
  Ref<Object> self(this);
  auto holds = [&] { return self && in_tree_ == on; };
  Settle(
      components_, [&](Component& c) { return holds() && c.on_ != (on && c.enabled_); },
      [&](Component& c) { on ? App::State<Scene>().Enable(c) : App::State<Scene>().Disable(c); });
  Settle(
      children_, [&](Object& o) { return holds() && o.in_tree_ != o.BelongsInTree(); },
      [](Object& o) { o.Refresh(); });
}

Own<Object> Object::Detach() {
  auto& list = doomed_ ? App::State<Scene>().doomed_ : parent_->children_;
  auto it = std::find_if(list.begin(), list.end(), [this](auto& o) { return o.get() == this; });
  if (it == list.end()) return nullptr;
  auto own = std::move(*it);
  list.erase(it);
  return own;
}

void Object::Destroy() {
  if (doomed_ || finishing_ || !parent_ || !Ref(this)) return;
  // Has to come before `doomed_` is set, since Detach picks the list to search by that flag.
  // `in_tree_` stays as it is, so the components keep getting their hooks until
  // Scene::Destruction.
  auto own = Detach();
  doomed_ = true;
  App::State<Scene>().doomed_.push_back(std::move(own));
}
void Object::Finish() {
  // From here on BelongsInTree is false, so a hook that calls SetActive(true) cannot bring the
  // object back.
  finishing_ = true;
  Refresh();  // disables the whole tree while all of it is still there
  // The rest, if this was called by a hook while the object was being hidden.
  Settle(
      components_, [](Component& c) { return c.on_; }, [](Component& c) { App::State<Scene>().Disable(c); });
  // Children finish before this object's own components end, so an OnDestroy here runs after those
  // further down.
  Settle(children_, [](Object& o) { return !o.finishing_; }, [](Object& o) { o.Finish(); });
  Settle(
      components_, [](Component& c) { return bool(c.Record()->self); },
      [](Component& c) {
        // Clearing `created_` first makes OnDestroy run at most once; a component that never had
        // OnCreate ends without it.
        if (std::exchange(c.created_, false)) CallHook(c, "OnDestroy", [&] { c.OnDestroy(); });
        c.End();
      });
  End();
}
void Object::DestroyNow() {
  if (finishing_) return;
  Finish();
  if (parent_) Detach();  // ended here, freed after the step
}
void Object::DestroyChildren() {
  // Goes from last to first. DestroyNow takes the child out of the list, but returns at once for
  // one that is already finishing, so without the break this would never end.
  while (!children_.empty()) {
    Object& last = *children_.back();
    if (last.finishing_) break;  // called from its own OnDestroy
    last.DestroyNow();
  }
}
void Object::Recycle() {
  for (auto& c : components_) c->EndLife();
  for (auto& c : children_) c->Recycle();
  EndLife();
}

// ---- the tree

Object* Object::Child(std::string_view path) const {
  // "Bar/Level" splits at 3: the child "Bar" is asked for "Level". Only the first child with a
  // matching name is searched; a second "Bar" is not tried.
  size_t slash = path.find('/');
  for (auto& c : children_)
    if (c->name == path.substr(0, slash))
      return slash == path.npos ? c.get() : c->Child(path.substr(slash + 1));
  return nullptr;
}
void Object::SetParent(Object* parent, bool keep_place) {
  if (!parent) parent = &App::State<Scene>().world();
  if (parent == parent_ || doomed_ || finishing_) return;
  for (Object* o = parent; o; o = o->parent_)
    if (o == this) throw std::logic_error("'" + name + "' cannot stand below itself");
  // Read while the old parent is still set, as the world transform is computed through it.
  Vec2 place = Position();
  float angle = Angle();
  Vec2 scale = Scale();
  auto own = parent_ ? Detach() : nullptr;
  if (!own) throw std::logic_error("'" + name + "' belongs to nobody yet");
  parent_ = parent;
  parent->children_.push_back(std::move(own));
  Moved();
  if (keep_place) {
    Vec2 above = parent->Scale();
    // A world scale of 2 below a parent scaled by 4 becomes 0.5; a parent scale near zero leaves
    // the value undivided. Scale() has no sign, so mirroring is taken from `scale_`.
    auto share = [](float mine, float theirs) { return theirs > 1e-6f ? mine / theirs : mine; };
    SetLocalScale(
        {std::copysign(share(scale.x, above.x), scale_.x), std::copysign(share(scale.y, above.y), scale_.y)});
    SetAngle(angle);
    SetPosition(place);
  }
  Refresh();
}
// Gives the length of the list when the object is not in it, as after Destroy; SetSiblingIndex
// checks for that.
size_t Object::SiblingIndex() const {
  if (!parent_) return 0;
  auto& all = parent_->children_;
  return size_t(std::find_if(all.begin(), all.end(), [this](auto& o) { return o.get() == this; }) -
                all.begin());
}
void Object::SetSiblingIndex(size_t i) {
  if (!parent_ || doomed_) return;
  auto& all = parent_->children_;
  size_t from = SiblingIndex(), to = std::min(i, all.size() - 1);
  if (from >= all.size() || from == to) return;
  auto begin = all.begin();
  // The objects in between shift by one and keep their order: moving A from 0 to 2 in A B C D
  // gives B C A D.
  from < to ? std::rotate(begin + ptrdiff_t(from), begin + ptrdiff_t(from) + 1, begin + ptrdiff_t(to) + 1)
            : std::rotate(begin + ptrdiff_t(to), begin + ptrdiff_t(from), begin + ptrdiff_t(from) + 1);
}

}  // namespace engine
