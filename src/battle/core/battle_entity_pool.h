#pragma once
// Creates, hands out and takes back the objects that a battle needs many times: enemies, projectiles,
// effects. Requests are served in order in the pool's next update, never inside the call.
//
//   BattleEntityPool::Get<FireBirdBullet>(name, EntityType::Weapon, LifeOf(*this), [this](auto& bird) { … });
//   BattleEntityPool::Release(bird);
//
// The pool is a component of the battle scene and ends with it. Without one, requests are dropped.
#include <array>
#include <map>
#include <string_view>

#include "battle/core/actor_entity.h"
#include "battle/core/inplace_function.h"
#include "framework/objects/component_base.h"

// Decides the folder of a template.
enum class EntityType { Enemy, Weapon, Effect, BuffEffect, LevelEvent, ParkourEvent, Summon, Count };

// The parked objects of one template.
struct PoolShelf {
  std::string name;
  EntityType type = EntityType::Effect;
  std::vector<Ref<ActorEntity>> parked;  // oldest first
  double lastUseTime = 0;                // real time
  bool broken = false;                   // its template is no battle entity
};

class BattleEntityPool : public ComponentBase {
 public:
  using EntityType = ::EntityType;
  static constexpr int kCreationsPerFrame = 32;  // new objects; reuse has no limit
  static constexpr Vec2 kParkingPlace{9999, 9999};

  // Calls `arrived(T&)` with an active object of the template, which the callback must place. When `owner`
  // has ended by then, nothing is called. When the name is empty, or the template is missing or no T, that is
  // logged and `failed()` is called.
  template <class T, class Arrived, class Failed>
  static void Get(std::string_view name, EntityType type, Owner owner, Arrived arrived, Failed failed) {
    auto deliver = [arrived = std::move(arrived), failed = std::move(failed)](ActorEntity* entity) mutable {
      if (T* wanted = dynamic_cast<T*>(entity)) return (void)arrived(*wanted);
      if (entity) RejectWrongClass(*entity, typeid(T));
      failed();
    };
    GetReal(name, type, std::move(owner), std::move(deliver));
  }
  template <class T, class Arrived>
  static void Get(std::string_view name, EntityType type, Owner owner, Arrived arrived) {
    Get<T>(name, type, std::move(owner), std::move(arrived), [] {});
  }
  // The callback gets null on failure.
  static void GetReal(std::string_view name, EntityType type, Owner owner,
                      InplaceFunction<ActorEntity*> callback);

  // Ends the object's life and parks it, together with pooled objects that hang below it. Null and parked
  // objects are ignored; one that the pool did not create leaves the scene.
  static void Release(ActorEntity* entity);
  static void Release(ActorEntity& entity) { Release(&entity); }
  static void RemoveParked();  // frees memory; what was asked for still comes
  static void Clear();         // drops the requests, too: at the end of the battle
  static size_t Requests();    // that have not been served yet

  static BattleEntityPool* Instance();  // null outside a battle
  static Owner Whole();                 // for requests that nobody in particular owns
  static bool IsEnemy(const Object* object);
  static bool InPool(const Object* object);  // missing, inactive or parked

  int32_t nEnemyActiveNums = 0;    // enemies that are handed out
  int32_t CircleWarningCount = 0;  // circle warnings on show
  float destoryTime = 30;          // seconds of disuse after which parked objects are deactivated
  float loopTime = 5;              // seconds between two checks for that
  bool suspendDisuse = false;      // set by a pop-up that stays open for long
  DESCRIBE(destoryTime, loopTime)

 private:
  struct Request {
    PoolShelf* shelf;  // null for an empty name
    Owner owner;
    InplaceFunction<ActorEntity*> callback;
  };
  void CpnAwake() override;
  void Update() override;
  void LateUpdate() override;
  ActorEntity* TakeParked(PoolShelf& shelf);
  ActorEntity* CreateObject(PoolShelf& shelf);
  void Park(ActorEntity& entity);
  static void ReleaseBelow(const Object& object);
  static void RejectWrongClass(ActorEntity& entity, const std::type_info& wanted);

  std::array<std::map<std::string, PoolShelf, std::less<>>, size_t(EntityType::Count)> shelves_;
  std::vector<Request> requests_;
  float curLoopTime = 0;
};
