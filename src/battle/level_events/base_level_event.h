#pragma once
// Base of what a wave puts before the wall for the hero to use: the intensifier, the treasure pot and the
// skill tower. It takes a number of hits, whatever their damage. Then it flies to the hero, and where it
// meets him it takes effect. Each is a row of LevelEvent and comes from the pool.
#include "battle/actors/actor_base.h"
#include "battle/waves/field_events.h"
#include "engine/ui/graphic.h"
#include "framework/enumerations/battle.h"

class BaseLevelEvent : public ActorBase, public ILevelEvent {
 public:
  Ref<engine::Label> dmgTextRefab;  // shows the hits left

  void InitShow(Vec2 position) override;
  void SetData(Row<DRLevelEvent> row, BattleDropType type) override;
  bool Unused() const override { return !IsDead || CanPick; }
  void PickEvent();  // takes effect and leaves the field
  void DestoryDropObj();
  void OnShow(const std::any& userData) override;
  void CustomUpdate(float elapsed) override;

  ActorType GetType() const override { return ActorType::SceneItem; }
  int32_t TakeDamage(ActorBase&, int32_t, BaseWeapon*, PopTextType) override { return AtkOnce(); }
  int32_t TakeDamage(ActorBase&, int32_t, const HurtAttriData&, BaseWeapon*) override { return AtkOnce(); }
  void Hurt(int32_t) override { AtkOnce(); }
  bool CheckBuffAdd(int32_t) override { return false; }
  DESCRIBE_MORE(ActorBase, dmgTextRefab)

 protected:
  virtual bool Init() { return true; }  // false: it leaves at once
  virtual void Open() { CanPick = true; }
  virtual void ProcessEvent() = 0;
  void Withdraw();  // weapons leave it alone from now on

  Row<DRLevelEvent> tableData;

 private:
  int32_t AtkOnce();
  void ShowHitsLeft();
  void OnTriggerEnter(engine::Collider& other) override;

  BattleDropType dropType = BattleDropType::AutoSpawn;
  int32_t ItemHp = 0;  // hits left
  bool CanPick = false;
};
