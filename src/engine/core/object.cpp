#include "engine/core/object.h"

#include <algorithm>
#include <cstring>

#include "engine/core/describe.h"

namespace engine {
namespace {

Scene& TheScene() { return App::State<Scene>(); }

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

template <class F>
void Hook(Component& c, const char* hook, F call) {
  try {
    call();
  } catch (...) {
    LogCurrentException(ShortName(typeid(c)) + "." + hook);
  }
}

// Hooks may add, remove and destroy whatever they like, so places shift: goes over the list until nobody on
// it needs the call any more.
template <class T, class Needs, class Call>
void Settle(const std::vector<Own<T>>& list, Needs needs, Call call) {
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

// ---- components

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
void Component::SetEnabled(bool on) {
  enabled_ = on;
  if (object_) on && object_->in_tree_ ? TheScene().Enable(*this) : TheScene().Disable(*this);
}
void Component::Remove() {
  Object& o = *object_;
  TheScene().Disable(*this);
  if (std::exchange(created_, false)) Hook(*this, "OnDestroy", [&] { OnDestroy(); });
  auto it =
      std::find_if(o.components_.begin(), o.components_.end(), [this](auto& c) { return c.get() == this; });
  if (it == o.components_.end()) return;
  auto own = std::move(*it);  // buried at the end of this scope
  o.components_.erase(it);
  o.found_.clear();
}

Component& Object::Add(Own<Component> component) {
  Component& c = *component;
  c.object_ = this;
  components_.push_back(std::move(component));
  found_.clear();
  if (in_tree_) TheScene().Enable(c);
  return c;
}

void Scene::Enable(Component& c) {
  if (c.on_ || !c.enabled_ || !c.object_->in_tree_) return;
  c.on_ = true;
  Ref<Component> r(&c);
  if (!std::exchange(c.created_, true)) {
    c.order_ = ++order_;
    Hook(c, "OnCreate", [&] { c.OnCreate(); });
  }
  if (!r || !c.on_) return;
  if (Overrides(c, &Component::PhysicsStep)) steps_.Enter(c);
  if (Overrides(c, &Component::Update)) updates_.Enter(c);
  if (Overrides(c, &Component::LateUpdate)) late_.Enter(c);
  if (!c.started_ && !std::exchange(c.waits_, true)) starts_.push_back(r);
  Hook(c, "OnEnable", [&] { c.OnEnable(); });
}
void Scene::Disable(Component& c) {
  if (!std::exchange(c.on_, false)) return;
  steps_.Leave(c), updates_.Leave(c), late_.Leave(c);
  Hook(c, "OnDisable", [&] { c.OnDisable(); });
}

// ---- life

Object& Object::New(std::string name, Object* parent, bool active) {
  auto own = MakeOwn<Object>(std::move(name));
  Object& o = *own;
  o.active_ = active;
  o.parent_ = parent ? parent : &TheScene().world();
  o.parent_->children_.push_back(std::move(own));
  o.Refresh();
  return o;
}

void Object::SetActive(bool active) {
  if (active_ == active) return;
  active_ = active;
  Refresh();
}

bool Object::BelongsInTree() const { return active_ && parent_ && parent_->in_tree_ && !finishing_; }
void Object::Refresh() {
  const bool on = BelongsInTree();
  if (on == in_tree_) return;
  in_tree_ = on;
  Ref<Object> self(this);
  auto holds = [&] { return self && in_tree_ == on; };
  Settle(
      components_, [&](Component& c) { return holds() && c.on_ != (on && c.enabled_); },
      [&](Component& c) { on ? TheScene().Enable(c) : TheScene().Disable(c); });
  Settle(
      children_, [&](Object& o) { return holds() && o.in_tree_ != o.BelongsInTree(); },
      [](Object& o) { o.Refresh(); });
}

Own<Object> Object::Detach() {
  auto& list = doomed_ ? TheScene().doomed_ : parent_->children_;
  auto it = std::find_if(list.begin(), list.end(), [this](auto& o) { return o.get() == this; });
  if (it == list.end()) return nullptr;
  auto own = std::move(*it);
  list.erase(it);
  return own;
}

void Object::Destroy() {
  if (doomed_ || finishing_ || !parent_ || !Ref(this)) return;
  auto own = Detach();
  doomed_ = true;
  TheScene().doomed_.push_back(std::move(own));
}
void Object::Finish() {
  finishing_ = true;
  in_tree_ = false;
  Settle(
      children_, [](Object& o) { return !o.finishing_; }, [](Object& o) { o.Finish(); });
  Settle(
      components_, [](Component& c) { return bool(c.Record()->self); },
      [](Component& c) {
        TheScene().Disable(c);
        if (std::exchange(c.created_, false)) Hook(c, "OnDestroy", [&] { c.OnDestroy(); });
        c.End();
      });
  End();
}
void Object::DestroyNow() {
  if (finishing_) return;
  Finish();
  if (parent_) Detach();  // buried here, freed after the step
}
void Object::DestroyChildren() {
  while (!children_.empty()) {
    Object& last = *children_.back();
    if (last.finishing_) break;  // called from its own farewell
    last.DestroyNow();
  }
}
void Object::Recycle() {
  for (auto& c : components_) c->EndLife();
  for (auto& c : children_) c->Recycle();
  EndLife();
}

// ---- copies

static Own<Object> CopyTree(const Object& from, Twins& twins,
                            std::vector<std::pair<Component*, const Component*>>& pairs) {
  auto own = MakeOwn<Object>(from.name);
  Object& copy = *own;
  twins.Add(&from, &copy);
  copy.tag = from.tag, copy.layer = from.layer, copy.alpha = from.alpha, copy.clips = from.clips,
  copy.z = from.z;
  copy.SetAnchoring(from.anchoring());
  copy.SetLocalAngle(from.LocalAngle()), copy.SetLocalScale(from.LocalScale()), copy.SetTurned(from.Turned());
  for (auto& c : from.components()) {
    const ClassEntry& entry = c->Class();
    if (!entry.make) throw Missing("a way to make " + std::string(entry.name));
    Own<Component> twin(dynamic_cast<Component*>(entry.make()));
    twins.Add(c.get(), twin.get());
    pairs.push_back({twin.get(), c.get()});
    copy.Add(std::move(twin));
  }
  return own;
}

Own<Object> Object::CopyLoose(const Object& from) {
  Twins twins;
  std::vector<std::pair<Component*, const Component*>> pairs;
  auto tree = [&](auto& self, const Object& o) -> Own<Object> {
    auto copy = CopyTree(o, twins, pairs);
    copy->active_ = o.active_;
    for (auto& child : o.children_)
      if (!child->transient) {
        auto below = self(self, *child);
        below->parent_ = copy.get();
        copy->children_.push_back(std::move(below));
      }
    return copy;
  };
  auto copy = tree(tree, from);
  for (auto [to, original] : pairs) {
    to->enabled_ = original->enabled_;
    for (auto& f : original->Class().fields())
      CopyValue(f.type(), f.In(dynamic_cast<void*>(to)), f.In(dynamic_cast<const void*>(original)), twins);
  }
  return copy;
}

Object& Object::Copy(const Object& from, Object* parent, bool active) {
  auto own = CopyLoose(from);
  Object& copy = *own;
  copy.active_ &= active;
  copy.name += "(Clone)";
  copy.parent_ = parent ? parent : &TheScene().world();
  copy.parent_->children_.push_back(std::move(own));
  copy.Moved();
  copy.Refresh();
  return copy;
}

// ---- the tree

Object* Object::Child(std::string_view path) const {
  size_t slash = path.find('/');
  for (auto& c : children_)
    if (c->name == path.substr(0, slash))
      return slash == path.npos ? c.get() : c->Child(path.substr(slash + 1));
  return nullptr;
}
void Object::SetParent(Object* parent, bool keep_place) {
  if (!parent) parent = &TheScene().world();
  if (parent == parent_ || doomed_ || finishing_) return;
  for (Object* o = parent; o; o = o->parent_)
    if (o == this) throw std::logic_error("'" + name + "' cannot stand below itself");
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
    auto share = [](float mine, float theirs) { return theirs > 1e-6f ? mine / theirs : mine; };
    SetLocalScale(
        {std::copysign(share(scale.x, above.x), scale_.x), std::copysign(share(scale.y, above.y), scale_.y)});
    SetAngle(angle);
    SetPosition(place);
  }
  Refresh();
}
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
  from < to ? std::rotate(begin + ptrdiff_t(from), begin + ptrdiff_t(from) + 1, begin + ptrdiff_t(to) + 1)
            : std::rotate(begin + ptrdiff_t(to), begin + ptrdiff_t(from), begin + ptrdiff_t(from) + 1);
}

// ---- places

void Object::Moved() {
  if (stale_) return;  // so is all below
  stale_ = true;
  if (watched_) TheScene().moved.push_back(this);
  for (auto& c : children_) c->Moved();
}
Vec2 Object::Size() const {
  Vec2 size = anchoring_.size;
  if (parent_ && (anchoring_.stretch_x || anchoring_.stretch_y)) {
    Vec2 room = parent_->Size();
    if (anchoring_.stretch_x) size.x += room.x;
    if (anchoring_.stretch_y) size.y += room.y;
  }
  return size;
}
static const Vec2 kHalf{0.5f, 0.5f};
Vec2 Object::LocalBase() const {
  Vec2 size = Size();
  Vec2 base = (anchoring_.pivot - kHalf) * size;
  if (!parent_) return base;
  Vec2 room = parent_->Size();
  return base + (kHalf - parent_->anchoring_.pivot) * room + anchoring_.anchor * (room - size) / 2;
}
Vec2 Object::LocalPosition() const { return anchoring_.at + LocalBase(); }
void Object::SetLocalPosition(Vec2 p) {
  Vec2 at = p - LocalBase();  // not a step from the old place: objects come back from far away
  if (at == anchoring_.at) return;
  anchoring_.at = at;
  Moved();
}
void Object::SetPosition(Vec2 p) { SetLocalPosition(parent_ ? parent_->World().Inverse() * p : p); }
void Object::SetLocalAngle(float degrees) {
  if (angle_ == degrees) return;
  angle_ = degrees;
  Moved();
}
void Object::SetAngle(float degrees) { SetLocalAngle(parent_ ? degrees - parent_->Angle() : degrees); }
void Object::PointRight(Vec2 direction) {
  if (direction.LengthSquared() > 1e-12f) SetAngle(AngleOf(direction));
}
void Object::PointUp(Vec2 direction) {
  if (direction.LengthSquared() > 1e-12f) SetAngle(AngleOf(direction) - 90);
}
void Object::SetLocalScale(Vec2 s) {
  if (scale_ == s) return;
  scale_ = s;
  Moved();
}
Vec2 Object::Scale() const { return {World().right.Length(), World().up.Length()}; }
void Object::SetTurned(float degrees) {
  if (turned_ == degrees) return;
  turned_ = degrees;
  Moved();
}
Placement Object::LocalPlacement() const {
  Placement p;
  Vec2 scale = scale_;
  if (turned_ != 0) scale.x *= std::cos(turned_ * kRadians);
  p.right = angle_ == 0 ? Vec2{scale.x, 0} : Direction(angle_) * scale.x;
  p.up = angle_ == 0 ? Vec2{0, scale.y} : Direction(angle_ + 90) * scale.y;
  p.origin = LocalPosition();
  return p;
}
const Placement& Object::World() const {
  if (stale_) {
    world_ = parent_ ? parent_->World() * LocalPlacement() : LocalPlacement();
    stale_ = false;
  }
  return world_;
}

void Object::SetAnchoring(const Anchoring& anchoring) {
  if (anchoring_ == anchoring) return;
  anchoring_ = anchoring;
  Moved();
}
void Object::SetSize(Vec2 size) {
  Vec2 place = LocalPosition();
  Anchoring anchoring = anchoring_;
  anchoring.stretch_x = anchoring.stretch_y = false;
  anchoring.size = size;
  SetAnchoring(anchoring);
  SetLocalPosition(place);
}
void Object::Fill() {
  Anchoring anchoring;
  anchoring.pivot = anchoring_.pivot;
  anchoring.stretch_x = anchoring.stretch_y = true;
  SetAnchoring(anchoring);
}
Rect Object::LocalRect() const {
  Vec2 size = Size();
  return {(kHalf - anchoring_.pivot) * size, size};
}
Rect Object::WorldRect() const {
  Rect r = LocalRect();
  const Placement& w = World();
  return {w * r.mid,
          {std::abs(w.right.x) * r.size.x + std::abs(w.up.x) * r.size.y,
           std::abs(w.right.y) * r.size.x + std::abs(w.up.y) * r.size.y}};
}

// ---- the scene

Scene::Scene() : world_(MakeOwn<Object>("World")), interface_(MakeOwn<Object>("Interface")) {
  world_->in_tree_ = interface_->in_tree_ = true;
  interface_->SetSize(kLeastCanvas);
}

void Scene::Roster::Enter(Component& c) {
  auto at = std::lower_bound(entries_.begin(), entries_.end(), c.order_,
                             [](const Entry& e, uint64_t order) { return e.order < order; });
  if (at != entries_.end() && at->order == c.order_) return void(at->component = &c);  // left in this walk
  if (walking_ && size_t(at - entries_.begin()) <= at_) ++at_;  // its turn is over for this time
  entries_.insert(at, {c.order_, &c});
}
void Scene::Roster::Leave(Component& c) {
  auto at = std::lower_bound(entries_.begin(), entries_.end(), c.order_,
                             [](const Entry& e, uint64_t order) { return e.order < order; });
  if (at == entries_.end() || at->order != c.order_) return;
  if (walking_)
    at->component = nullptr;
  else
    entries_.erase(at);
}
template <class F>
void Scene::Roster::Each(F f) {
  walking_ = true;
  for (at_ = 0; at_ < entries_.size(); ++at_)
    if (entries_[at_].component) f(*entries_[at_].component);
  walking_ = false;
  std::erase_if(entries_, [](auto& e) { return !e.component; });
}

void Scene::Start(Component& c) {
  if (!std::exchange(c.started_, true)) Hook(c, "OnStart", [&] { c.OnStart(); });
}
void Scene::Starts() {
  for (size_t i = 0; i < starts_.size(); ++i)
    if (auto* c = starts_[i].Get()) {
      c->waits_ = false;
      if (c->on_) Start(*c);
    }
  starts_.clear();
}
void Scene::PhysicsStep() {
  steps_.Each([](Component& c) { Hook(c, "PhysicsStep", [&] { c.PhysicsStep(); }); });
}
void Scene::Update() {
  Starts();
  updates_.Each([this](Component& c) {
    Start(c);
    if (c.on_) Hook(c, "Update", [&] { c.Update(); });
  });
  Starts();
}
void Scene::LateUpdate() {
  late_.Each([this](Component& c) {
    Start(c);
    if (c.on_) Hook(c, "LateUpdate", [&] { c.LateUpdate(); });
  });
}
void Scene::Destruction() {
  while (!doomed_.empty()) doomed_.front()->DestroyNow();
}
void Scene::DestroyAll() {
  Destruction();
  interface_->DestroyChildren();
  world_->DestroyChildren();
  Destruction();
}
void Scene::Tell(void (Component::*hook)()) {
  for (Object* root : {world_.get(), interface_.get()})
    for (Component* c : root->AllBelow<Component>(false))
      if (Ref<Component> r(c); r) Hook(*c, "notice", [&] { (c->*hook)(); });
}

static Object* FindActive(Object& from, std::string_view name) {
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
