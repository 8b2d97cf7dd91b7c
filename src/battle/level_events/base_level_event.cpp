#include "battle/level_events/base_level_event.h"

#include "battle/core/battle_entity_pool.h"
#include "battle/drops/drops.h"
#include "battle/scene/happenings.h"
#include "battle/scene/targets.h"
#include "tables/level_tables.h"

void BaseLevelEvent::OnShow(const std::any& userData) {
  ActorBase::OnShow(userData);
  PoolHideEntity = true;
}

void BaseLevelEvent::InitShow(Vec2 position) {
  SetPosition(position);
  SetVisible(true);
}

void BaseLevelEvent::SetData(Row<DRLevelEvent> row, BattleDropType type) {
  tableData = row;
  dropType = type;
  Init();
}

void BaseLevelEvent::PickEvent() {
  Report(Happening::FieldEvent, tableData->Id);
  ProcessEvent();
  DestoryDropObj();
}

void BaseLevelEvent::DestoryDropObj() {
  if (poolState) return;
  if (dropType == BattleDropType::AutoSpawnNature) InBattle<FieldEvents>().SubEventAmount();
  InBattle<Targets>().RemoveVisibleEnemy(this);
  BattleEntityPool::Release(this);
}

void BaseLevelEvent::PointArrowAtIt() { InBattle<Drops>().AddDropItemArrow(object(), ArrowIconType::Normal); }
