/*
 * Decides when component hooks run in the two trees, world and interface. Enable enters a
 * component into one list for each step hook that its class overrides, and Disable takes it out;
 * the step functions walk these lists in order of first activation. OnStart waits in a queue that
 * Update empties before and after its walk. Objects given to Destroy stay in `doomed_` until
 * Destruction ends them.
 */
#include "engine/core/scene.h"

#include <algorithm>
#include <cstring>

#include "engine/core/call_hook.h"

namespace engine {
namespace {

// Whether a class overrides a hook, read from its table of virtual functions (as clang and g++ lay it out).
// Works for private overrides and needs no template.
template <class F>
bool Overrides(const Component& c, F hook) {
  static const Component plain;
  auto entry = [hook](const Component& o) {
    const char* table;
    ptrdiff_t place;  // 1 + offset in the table
    void* function;
    std::memcpy(&table, static_cast<const void*>(&o), sizeof table);
    std::memcpy(&place, &hook, sizeof place);
    std::memcpy(&function, table + place - 1, sizeof function);
    return function;
  };
  return entry(c) != entry(plain);
}

}  // namespace

Scene::Scene() : world_(MakeOwn<Object>("World")), interface_(MakeOwn<Object>("Interface")) {
  // The roots have no parent to derive this from, so it is set by hand; everything below becomes
  // active through them.
  world_->in_tree_ = interface_->in_tree_ = true;
  interface_->SetSize(kLeastCanvas);
}

// Entries are sorted by `order_`, which is given once, so a component that is switched on again
// returns to its old place.
void Scene::HookList::Enter(Component& c) {
  auto at = std::lower_bound(entries_.begin(), entries_.end(), c.order_,
                             [](const Entry& e, uint64_t order) { return e.order < order; });
  if (at != entries_.end() && at->order == c.order_)
    return void(at->component = &c);                            // removed in this iteration
  // Inserting at or before the current index pushes the running entry back by one. With `at_` 3
  // and an insertion at 1, `at_` becomes 4, and the running component is not called twice.
  if (walking_ && size_t(at - entries_.begin()) <= at_) ++at_;  // its turn is over for this time
  entries_.insert(at, {c.order_, &c});
}
void Scene::HookList::Leave(Component& c) {
  auto at = std::lower_bound(entries_.begin(), entries_.end(), c.order_,
                             [](const Entry& e, uint64_t order) { return e.order < order; });
  if (at == entries_.end() || at->order != c.order_) return;
  // Erasing would shift the indices under Each, so the entry is only emptied and Each removes it
  // after the walk.
  if (walking_)
    at->component = nullptr;
  else
    entries_.erase(at);
}
template <class F>
void Scene::HookList::Each(F f) {
  walking_ = true;
  for (at_ = 0; at_ < entries_.size(); ++at_)
    if (entries_[at_].component) f(*entries_[at_].component);
  walking_ = false;
  std::erase_if(entries_, [](auto& e) { return !e.component; });
}

void Scene::Enable(Component& c) {
  if (c.on_ || !c.enabled_ || !c.object_->in_tree_) return;
  c.on_ = true;
  Ref<Component> r(&c);
  if (!std::exchange(c.created_, true)) {
    c.order_ = ++order_;
    CallHook(c, "OnCreate", [&] { c.OnCreate(); });
  }
  // OnCreate may have destroyed the component or switched it off; it must not enter the lists
  // then.
  if (!r || !c.on_) return;
  if (Overrides(c, &Component::PhysicsStep)) steps_.Enter(c);
  if (Overrides(c, &Component::Update)) updates_.Enter(c);
  if (Overrides(c, &Component::LateUpdate)) late_.Enter(c);
  // `waits_` prevents a second place in the queue when the component is switched off and on before
  // its start.
  if (!c.started_ && !std::exchange(c.waits_, true)) starts_.push_back(r);
  CallHook(c, "OnEnable", [&] { c.OnEnable(); });
}
void Scene::Disable(Component& c) {
  if (!std::exchange(c.on_, false)) return;
  steps_.Leave(c);
  updates_.Leave(c);
  late_.Leave(c);
  CallHook(c, "OnDisable", [&] { c.OnDisable(); });
}

void Scene::Start(Component& c) {
  if (!std::exchange(c.started_, true)) CallHook(c, "OnStart", [&] { c.OnStart(); });
}
void Scene::Starts() {
  // By index, since OnStart may queue more components, which then start in this same loop.
  for (size_t i = 0; i < starts_.size(); ++i)
    if (auto* c = starts_[i].Get()) {
      // Cleared even for a component that is off now, so that its next Enable can queue it again.
      c->waits_ = false;
      if (c->on_) Start(*c);
    }
  starts_.clear();
}
void Scene::PhysicsStep() {
  steps_.Each([](Component& c) { CallHook(c, "PhysicsStep", [&] { c.PhysicsStep(); }); });
}
void Scene::Update() {
  Starts();
  updates_.Each([this](Component& c) {
    // Covers a component that entered the list during this walk and has not started. OnStart may
    // switch it off, hence the check after it.
    Start(c);
    if (c.on_) CallHook(c, "Update", [&] { c.Update(); });
  });
  Starts();
}
void Scene::LateUpdate() {
  late_.Each([this](Component& c) {
    Start(c);
    if (c.on_) CallHook(c, "LateUpdate", [&] { c.LateUpdate(); });
  });
}
void Scene::Destruction() {
  while (!doomed_.empty()) doomed_.front()->DestroyNow();
}
void Scene::DestroyAll() {
  Destruction();
  interface_->DestroyChildren();
  world_->DestroyChildren();
  // OnDestroy hooks may have queued further objects through Destroy.
  Destruction();
}
void Scene::Broadcast(void (Component::*hook)()) {
  // AllBelow collects the components of active objects first, so hooks may change the tree; the
  // Ref skips those that an earlier hook destroyed.
  for (Object* root : {world_.get(), interface_.get()})
    for (Component* c : root->AllBelow<Component>(false))
      if (Ref<Component> r(c); r) CallHook(*c, "notice", [&] { (c->*hook)(); });
}

static Object* FindActive(Object& from, std::string_view name) {
  // An inactive object hides everything below it from the search, even children whose own flag is
  // set.
  if (!from.Active()) return nullptr;
  if (from.name == name) return &from;
  for (auto& c : from.children())
    if (Object* found = FindActive(*c, name)) return found;
  return nullptr;
}
Object* Scene::FindObject(std::string_view name) {
  Object* found = FindActive(*world_, name);
  return found ? found : FindActive(*interface_, name);
}
std::vector<Object*> Scene::FindTagged(std::string_view tag) {
  std::vector<Object*> all;
  for (Object* root : {world_.get(), interface_.get()})
    root->EachBelow([&](const Object& o) {
      if (o.Active() && o.tag == tag) all.push_back(const_cast<Object*>(&o));
      return o.Active();
    });
  return all;
}

}  // namespace engine
