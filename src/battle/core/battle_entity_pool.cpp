/*
 * Hands out battle entities by name and type and takes them back for reuse. GetReal only queues a
 * request; Update serves the queue in order, with a parked entity from the matching shelf or a
 * newly loaded one, and passes it to the callback. Release returns an entity to its shelf through
 * Park, or removes it from the scene if it cannot be parked. Requests and entities keep plain
 * pointers to their shelf, so shelves must neither move nor disappear while the pool lives.
 */
#include "battle/core/battle_entity_pool.h"

#include "framework/constants.h"
#include "framework/loading/actor_loaders.h"
#include "framework/loading/framework_loader.h"

REGISTER(BattleEntityPool);

namespace {

namespace Folder = Const::Path::PrefabEntity;
// By EntityType.
constexpr std::string_view kFolders[] = {Folder::EnemyEntityPath,      Folder::WeaponEffectEntityPath,
                                         Folder::EffectEntityPath,     Folder::BuffEffectEntityPath,
                                         Folder::LevelEventEntityPath, Folder::ParkourEventEntityPath,
                                         Folder::SummonEntityPath};
// Checks only the number of folders. Their order has to follow EntityType by hand.
static_assert(std::size(kFolders) == size_t(EntityType::Count));

struct CurrentPool {
  Ref<BattleEntityPool> pool;
};

}  // namespace

BattleEntityPool* BattleEntityPool::Instance() {
  return App::Has<CurrentPool>() ? App::State<CurrentPool>().pool.Get() : nullptr;
}
Owner BattleEntityPool::Whole() { return Instance(); }
void BattleEntityPool::CpnAwake() { App::State<CurrentPool>().pool = this; }

bool BattleEntityPool::IsEnemy(const Object* object) {
  return object && object->layer == Const::Layer::EnemyLayer;
}
bool BattleEntityPool::InPool(const Object* object) {
  // Entities with PoolHideEntity park by being deactivated and keep their layer, so both signs
  // have to be checked. A null object counts as parked.
  return !object || !object->Active() || object->layer == Const::Layer::PoolsLayer;
}

// ---- Handing out

void BattleEntityPool::GetReal(std::string_view name, EntityType type, Owner owner,
                               InplaceFunction<ActorEntity*> callback) {
  BattleEntityPool* pool = Instance();
  // The request is dropped here without a callback.
  if (!pool || !owner) return;
  PoolShelf* shelf = nullptr;
  if (name.empty()) {
    // The request is still queued, with no shelf, so its callback runs in turn and receives null.
    LogError("资源名字为空 type:" + std::string(kFolders[size_t(type)]) + " p:" + owner.Name());
  } else {
    auto& shelves = pool->shelves_[size_t(type)];
    auto found = shelves.find(name);
    if (found == shelves.end()) found = shelves.emplace(name, PoolShelf{std::string(name), type, {}}).first;
    shelf = &found->second;
  }
  pool->requests_.push_back({shelf, std::move(owner), std::move(callback)});
}

// Creation is limited by count and not by the clock, so that a seed gives the same fight on every device
// that runs at the same frame rate.
void BattleEntityPool::Update() {
  int created = 0;
  size_t served = 0;
  // Reused entities do not count towards the limit, but a failed creation does. Once it is
  // reached, even requests that a parked entity could serve wait for the next frame, which keeps
  // the order.
  while (served < requests_.size() && created < kCreationsPerFrame) {
    Request request = std::move(requests_[served++]);  // callbacks add requests, which moves the list
    // The owner may have died while the request waited. Checking before an entity is taken means
    // that none is lost to it.
    if (!request.owner) continue;
    ActorEntity* entity = request.shelf ? TakeParked(*request.shelf) : nullptr;
    if (!entity && request.shelf) {
      entity = CreateObject(*request.shelf);
      ++created;
    }
    Guard("BattleEntityPool", [&] {
      if (entity) {
        // OnInitPool does not reactivate the object, which PoolHideEntity or the idle check in
        // LateUpdate may have hidden.
        entity->SetVisible(true);
        entity->OnInitPool();
      }
      request.callback(entity);
    });
  }
  served = std::min(served, requests_.size());  // a callback may have cleared the pool
  requests_.erase(requests_.begin(), requests_.begin() + ptrdiff_t(served));
}

ActorEntity* BattleEntityPool::TakeParked(PoolShelf& shelf) {
  while (!shelf.parked.empty()) {
    // The entity parked longest goes first. An empty reference means that it was destroyed while
    // parked, and the next one is tried.
    ActorEntity* entity = shelf.parked.front().Get();
    shelf.parked.erase(shelf.parked.begin());
    if (!entity) continue;
    // Whatever the last life still started after its release must not reach this one.
    entity->EndTicks();
    entity->object().Recycle();
    // A parked entity may hang below the pool's object, so each life starts again beside the pool.
    entity->object().SetParent(object().parent(), false);
    return entity;
  }
  return nullptr;
}

ActorEntity* BattleEntityPool::CreateObject(PoolShelf& shelf) {
  // A name that failed once is not loaded or logged again; its later requests get null at once.
  if (shelf.broken) return nullptr;
  shelf.lastUseTime = Now().real;
  const std::string path = std::string(kFolders[size_t(shelf.type)]) + "/" + shelf.name;
  const Ref<EntityBase> shown = ClientEntry::FrameworkLoader()->LoadEntityNow(path);
  auto* entity = dynamic_cast<ActorEntity*>(shown.Get());
  if (!entity) {
    LogError("'" + path + "' is no battle entity");
    Utils::Actor::RemoveScenesEntity(shown);
    shelf.broken = true;
    return nullptr;
  }
  // Marks the entity as the pool's own. Release and ReleaseBelow rely on this to tell it from
  // other entities.
  entity->shelf_ = &shelf;
  entity->object().SetParent(object().parent(), false);
  return entity;
}

void BattleEntityPool::RejectWrongClass(ActorEntity& entity, const std::type_info& wanted) {
  LogError(
      engine::Format("{0}类型错误 {1}，应该为{2}",
                     {entity.shelf_->name, engine::ShortName(typeid(entity)), engine::ShortName(wanted)}));
  // Only the requested type was wrong, so the entity goes back to its shelf for other requests.
  Release(entity);
}

// ---- Taking back

void BattleEntityPool::Release(ActorEntity* entity) {
  BattleEntityPool* pool = Instance();
  // The check of poolState stops a second release, which would put the entity on its shelf twice
  // and later hand it to two requests.
  if (!pool || !entity || entity->poolState || !Owner(*entity)) return;
  if (entity->shelf_ && !entity->noPoolEntity) return pool->Park(*entity);
  entity->poolState = true;
  // Pooled children go back to their shelves first, or they would be removed together with this
  // entity.
  ReleaseBelow(entity->object());
  Utils::Actor::RemoveScenesEntity(entity);
}

void BattleEntityPool::Park(ActorEntity& entity) {
  entity.poolState = true;  // first, so that a release from inside the hook is ignored
  Guard("OnReleasePool", [&] { entity.OnReleasePool(); });
  Object& parked = entity.object();
  // Pooled children return to their own shelves; otherwise they would come back along with this
  // entity in its next life.
  ReleaseBelow(parked);
  entity.EndTicks();
  parked.Recycle();
  // An entity attached to another one is moved away, so that it does not share the fate of its
  // carrier.
  if (entity.PoolReturnRoot || parked.parent()->FindAbove<ActorEntity>()) parked.SetParent(&object(), false);
  parked.SetLocalAngle(0);
  parked.SetLocalPosition(kParkingPlace);
  entity.shelf_->lastUseTime = Now().real;
  entity.shelf_->parked.push_back(entity);
}

void BattleEntityPool::ReleaseBelow(const Object& object) {
  // Backwards, because a released child leaves the list.
  for (size_t i = object.children().size(); i-- > 0;) {
    // One release can remove several children. If releasing child 4 of 5 also takes out child 3,
    // three remain and index 3 is skipped.
    if (i >= object.children().size()) continue;
    const Object& child = *object.children()[i];
    ActorEntity* entity = child.Find<ActorEntity>();
    // An entity that the pool did not create stays, but its children are still searched.
    if (entity && entity->shelf_)
      Release(entity);
    else
      ReleaseBelow(child);
  }
}

void BattleEntityPool::LateUpdate() {
  if (suspendDisuse) return;
  curLoopTime += Now().real_step;
  if (curLoopTime < loopTime) return;
  curLoopTime = 0;
  for (auto& shelves : shelves_)
    for (auto& [name, shelf] : shelves) {
      // Measured from the last creation or return on this shelf, in real time. Idle entities are
      // only hidden and stay available to TakeParked.
      if (Now().real - shelf.lastUseTime <= destoryTime) continue;
      for (auto& entity : shelf.parked)
        if (entity) entity->SetVisible(false);
    }
}

size_t BattleEntityPool::Requests() { return Instance() ? Instance()->requests_.size() : 0; }

void BattleEntityPool::Clear() {
  // Waiting requests vanish without a callback. Entities in use are left alone, here and in
  // RemoveParked.
  if (BattleEntityPool* pool = Instance()) pool->requests_.clear();
  RemoveParked();
}

void BattleEntityPool::RemoveParked() {
  BattleEntityPool* pool = Instance();
  if (!pool) return;
  // Each list is emptied before its entities are removed, so the loop walks a list of its own.
  for (auto& shelves : pool->shelves_)
    for (auto& [name, shelf] : shelves)
      for (auto& entity : std::exchange(shelf.parked, {})) Utils::Actor::RemoveScenesEntity(entity.Get());
}
