#include "battle/level_events/base_level_event.h"

#include "battle/core/battle_entity_pool.h"
#include "battle/core/factors.h"
#include "battle/drops/drops.h"
#include "battle/scene/happenings.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "tables/level_tables.h"
#include "util/random.h"

namespace {

constexpr float kHurtScale = 0.85f, kHurtScaleSeconds = 0.25f;
constexpr float kFlightSpeed = 9;

}  // namespace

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
  CanPick = false;
  IsDead = false;
  if (!Init()) return DestoryDropObj();
  ItemHp = Utils::RandomInt(Trunc(row->Param1), Trunc(row->Param2));
  ShowHitsLeft();
  ArtScaleRoot->SetLocalScale(1);
  Radius = actorCollider->radius;
  object().layer = Const::Layer::EnemyLayer;
  InBattle<Targets>().AddVisibleEnemy(this);
  InBattle<Drops>().AddDropItemArrow(object(), ArrowIconType::Normal);
}

int32_t BaseLevelEvent::AtkOnce() {
  if (IsDead) return 0;
  --ItemHp;
  ShowHitsLeft();
  ArtScaleRoot->SetLocalScale(kHurtScale);
  engine::TweenScale(*ArtScaleRoot, {1, 1}, kHurtScaleSeconds,
                     {.ease = engine::Ease::OutBounce, .key = "hit"});
  if (ItemHp > 0) return 0;
  Withdraw();
  Open();
  return 0;
}

// A weapon that stays on its target asks whether that is alive.
void BaseLevelEvent::Withdraw() {
  IsDead = true;
  ItemHp = 0;
  ShowHitsLeft();
  object().layer = Const::Layer::ItemLayer;
  InBattle<Targets>().RemoveVisibleEnemy(this);
}

void BaseLevelEvent::ShowHitsLeft() { dmgTextRefab->text = ItemHp > 0 ? std::to_string(ItemHp) : ""; }

void BaseLevelEvent::CustomUpdate(float elapsed) {
  if (!CanPick || !TheBattle().CheckHeroVaild()) return;
  const Vec2 to_hero = TheBattle().controlHero->object().Position() - object().Position();
  SetPosition(object().Position() +
              to_hero.Normalized() * std::min(kFlightSpeed * elapsed, to_hero.Length()));
}

// The shot that opened it may still be reported in the same step; only the hero collects it.
void BaseLevelEvent::OnTriggerEnter(engine::Collider& other) {
  if (CanPick && !poolState && other.object().layer == Const::Layer::PickLayer) PickEvent();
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
