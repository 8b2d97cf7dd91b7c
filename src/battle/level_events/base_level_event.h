#pragma once
// Base of what a wave puts on the field for the hero to use: the intensifier, the treasure pot and the skill
// tower. Each is a row of LevelEvent and comes from the pool.
#include "battle/actors/actor_base.h"
#include "battle/waves/field_events.h"

class BaseLevelEvent : public ActorBase, public ILevelEvent {
 public:
  void InitShow(Vec2 position) override;
  void SetData(Row<DRLevelEvent> row, BattleDropType type) override;
  void PickEvent();  // takes effect and leaves the field
  void DestoryDropObj();
  void OnShow(const std::any& userData) override;
  DESCRIBE_MORE(ActorBase)

 protected:
  virtual void Init() {}
  virtual void ProcessEvent() = 0;
  void PointArrowAtIt();  // while it is outside the screen

  Row<DRLevelEvent> tableData;

 private:
  BattleDropType dropType = BattleDropType::AutoSpawn;
};
