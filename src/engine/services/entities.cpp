/*
 * Keeps the list of requested entities and leads each one from loading through its hooks to its
 * end. A request is entered under a fresh `showing` number, Appear builds the object and runs the
 * hooks, and Leave takes the entry out and says goodbye. Hooks may show and hide entities
 * themselves, so code that goes on after a hook looks its entry up again by that number.
 */
#include "engine/services/entities.h"

#include <algorithm>

#include "engine/assets/resources.h"
#include "engine/core/scene.h"

namespace engine {
namespace {

// A group needs no setup: the first entity that names one creates its object.
Object& GroupObject(const std::string& name) {
  Object* group = App::State<Scene>().world().Child(name);
  return group ? *group : Object::New(name);
}

}  // namespace

// When Hide came first, its entry is already gone and Leave does nothing, so OnHide does not run
// twice. The lookup goes by `showing_` because a new entity may have taken the id by now.
void Entity::OnDestroy() {  // by somebody else than Hide: everything ends
  if (App::Has<Entities>()) App::State<Entities>().Leave(showing_, true);
}

// An id is taken from the request on, not just once the entity is visible. The growing number
// keeps `entries_` sorted, which PlaceOf relies on.
uint64_t Entities::Enter(Request request) {
  if (EntryWith(request.id))
    throw std::logic_error("entity " + std::to_string(request.id) + " is there already");
  entries_.push_back({++last_, std::move(request), std::make_shared<TaskSource<Ref<Entity>>>(), {}});
  return last_;
}

Ref<Entity> Entities::ShowNow(Request request) {
  const uint64_t showing = Enter(std::move(request));
  Appear(showing);
  // A hook may have hidden the entity again, and the result is then null.
  const Entry* entry = EntryOf(showing);
  return entry ? entry->entity : nullptr;
}

Task<Ref<Entity>> Entities::Show(Request request) {
  const int priority = request.priority;
  const uint64_t showing = Enter(std::move(request));
  App::State<Resources>().InTurn(*this, priority, [this, showing] { Appear(showing); });
  // The last entry is the new one only if nothing is shown or hidden between Enter and here.
  return entries_.back().answer->Await();
}

void Entities::Appear(uint64_t showing) {
  Entry* entry = EntryOf(showing);
  if (!entry) return;  // hidden while it was loading
  Ref<Entity> entity;
  try {
    entity = Make(*entry);
  } catch (...) {
    LogCurrentException("showing " + entry->request.asset);
    // Also answers the waiting caller with null, who would otherwise wait on.
    return Leave(showing, false);
  }
  const Request request = entry->request;  // hooks may show and hide others, which moves the entries
  // Looks the entry up before each hook: once one of them hides the entity, the rest are skipped.
  // The fresh pointer also serves the last step.
  auto step = [&](auto hook) {
    if ((entry = EntryOf(showing))) Guard(request.asset.c_str(), hook);
  };
  step([&] { entity->OnInit(request.data); });
  step([&] { entity->object().SetActive(true); });
  step([&] { entity->OnShow(request.data); });
  // Taking the answer out of the entry keeps Leave from setting it a second time.
  step([&] { std::exchange(entry->answer, nullptr)->Set(entity); });
}

Entity& Entities::Make(Entry& entry) {
  const Request& r = entry.request;
  auto& store = App::State<Resources>();
  Object& o =
      (r.logic ? store.Visible(r.asset, {1, 1}) : store.Get(r.asset)).New(&GroupObject(r.group), false);
  Entity* found = nullptr;
  for (auto& c : o.components())
    if (auto* e = dynamic_cast<Entity*>(c.get()); e && !found && (!r.logic || r.logic->is(*e))) found = e;
  // Without a logic class a plain Entity is made, so `found` can be null below only when `r.logic`
  // is set, and its name may be read.
  if (!found) {
    auto* made = r.logic ? r.logic->make ? r.logic->make() : nullptr : new Entity;
    found = dynamic_cast<Entity*>(made);
    if (!found) {
      delete made;
      // Removes the half-built object, so that a failed request leaves nothing in the world.
      o.DestroyNow();
      throw std::runtime_error(std::string(r.logic->name) + " is no entity");
    }
    o.Add(Own<Component>(found));
  }
  found->id_ = r.id;
  found->showing_ = entry.showing;
  found->group_ = r.group;
  // From here on the entity counts as shown, so Find returns it even in OnInit.
  entry.entity = found;
  return *found;
}

void Entities::Leave(uint64_t showing, bool shutdown) {
  auto it = PlaceOf(showing);
  if (it == entries_.end()) return;
  // The entry leaves the list before any hook runs. A hook can thus hide the same entity without
  // effect or show a new one under its id.
  const Entry entry = std::move(*it);
  entries_.erase(it);
  if (Entity* entity = entry.entity.Get()) {
    const char* name = entry.request.asset.c_str();
    Guard(name, [&] { entity->OnHide(shutdown); });
    // OnHide may have destroyed the object, so the reference is tested again here and below.
    if (entry.entity) Guard(name, [&] { entity->OnRecycle(); });
    if (!shutdown && entry.entity) {
      entity->object().SetActive(false);
      entity->object().Destroy();
    }
  }
  // An answer is still here if the entity never finished showing; the caller then gets null.
  if (entry.answer) entry.answer->Set({});
}
void Entities::Hide(int32_t id) {
  if (auto* entry = EntryWith(id)) Leave(entry->showing, false);
}
void Entities::HideLoading() { HideEach(false); }
void Entities::HideAll() { HideEach(true); }
void Entities::HideEach(bool shown) {
  // Numbers are collected first because Leave erases entries while hooks may add some. One that a
  // hook has hidden meanwhile is ignored by Leave.
  std::vector<uint64_t> all;  // those that hooks show meanwhile stay
  for (auto& e : entries_)
    if (bool(e.entity) == shown) all.push_back(e.showing);
  for (uint64_t showing : all) Leave(showing, false);
}

std::deque<Entities::Entry>::iterator Entities::PlaceOf(uint64_t showing) {
  // Finds the first entry not below the number: among 3, 5 and 8, a search for 6 lands on 8, which
  // does not match, and so gives the end.
  auto it = std::lower_bound(entries_.begin(), entries_.end(), showing,
                             [](const Entry& e, uint64_t number) { return e.showing < number; });
  return it != entries_.end() && it->showing == showing ? it : entries_.end();
}
Entities::Entry* Entities::EntryOf(uint64_t showing) {
  auto it = PlaceOf(showing);
  return it == entries_.end() ? nullptr : &*it;
}
const Entities::Entry* Entities::EntryWith(int32_t id) const {
  for (auto& e : entries_)
    if (e.request.id == id) return &e;
  return nullptr;
}
Entity* Entities::Find(int32_t id) const {
  auto* entry = EntryWith(id);
  return entry ? entry->entity.Get() : nullptr;
}
bool Entities::IsLoading(int32_t id) const {
  auto* entry = EntryWith(id);
  return entry && !entry->entity;
}
std::vector<Entity*> Entities::In(std::string_view group) const {
  std::vector<Entity*> all;
  for (auto& e : entries_)
    if (e.entity && e.request.group == group) all.push_back(e.entity.Get());
  return all;
}

}  // namespace engine
