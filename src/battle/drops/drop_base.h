#pragma once
// Base of everything that lies on the field to be collected or broken. A picked drop pops away from the
// picker, flies to the hero's pickup point and takes effect there (ProcessEvent). Drops are pooled by
// DropItemManager.
#include "battle/drops/drop_type.h"
#include "engine/physics/physics.h"
#include "framework/objects/component_base.h"
#include "framework/objects/game_object_pool.h"
#include "util/table.h"

struct DRItem;

ENUM(PickType, Animation, Touch, Broken);  // flies to the hero · is collected at once · is broken by hits

class DropBase : public GameComponent {
 public:
  PickType picktype = PickType::Animation;
  Row<DRItem> table;
  BattleDropType dropType = BattleDropType::Unkonw;
  int32_t Param = 0;    // of the request; its meaning depends on the kind
  bool isPick = false;  // it has been picked; later picks are ignored

  void SetData(Row<DRItem> row, BattleDropType type, int32_t param);
  void Pick(Object& picker);
  void PickEvent();  // takes effect and leaves the field
  virtual void DestoryDropObj();
  DESCRIBE(picktype)

 protected:
  virtual void Init() {}
  virtual void ProcessEvent() = 0;
  virtual void CustomUpdate() {}
  virtual void CheckView();  // every fourth frame: removes a drop that is far outside the view
  float DistanceOutsideView() const;
  void CpnAwake() override;

  Ref<engine::CircleCollider> ccollider;

 private:
  friend class DropItemManager;
  enum class State { Pooled, Lying, Popping, Flying };
  void Step(float seconds);
  void GoHerAnimtion();

  State state_ = State::Pooled;
  float time_ = 0;  // seconds in this state
  bool auto_pick_ = false;
  Vec2 pop_from_, pop_by_;
  uint32_t updateCnt_ = 0;
  GameObjectPoolComponent::Pool* pool_ = nullptr;
};
