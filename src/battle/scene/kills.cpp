#include "battle/scene/kills.h"

#include "battle/drops/drops.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/boss_fence.h"
#include "battle/scene/pass_rule.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "data/player/drop_tables.h"
#include "framework/enumerations/battle.h"
#include "framework/enumerations/sounds.h"
#include "tables/enemy_tables.h"

void Kills::EnemyDead(Enemy* enemy, const IntList& drops, KillType killType, Vec2 pos, bool doubleExp) {
  if (!enemy || !enemy->tableData) return;
  Battle& battle = TheBattle();
  Targets& targets = InBattle<Targets>();
  const ActorType type = enemy->GetType();
  const bool boss = type == ActorType::EnemyBoss;
  const bool elite = type == ActorType::EnemyElite || type == ActorType::EnemyEliteEx;

  battle.OnEnemyDead.Raise(enemy);
  const PassRule& rule = InBattle<PassRule>();
  if (rule.passType == PassRule::PassType::KillBoss && enemy->tableData->Id == rule.PassTypeParam)
    IsKillBossPassTheLevel = true;
  targets.DeleteElite(enemy);
  targets.DeleteBoss(enemy);
  battle.enemiesSpawn->EnemyDead();
  const bool last_boss = boss && targets.BossEnemys.empty();
  if (last_boss) {
    battle.enemiesSpawn->ExistBossFighting();
    InBattle<BossFence>().Remove();
  }

  if (battle.Settlement) return;  // what still flies or burns when the battle ends brings nothing more
  if (killType == KillType::Default) {
    if (elite && doubleExp) InBattle<Drops>().DropItem(ProcessDropList(drops), pos, BattleDropType::Elite);
    return;
  }
  if (boss || type == ActorType::EnemyEliteEx) ++KillBossAmount;
  ++KillAmount;
  Utils::Sound::PlaySound(AudioIDType::EnemyFall);
  KillEnemyMap.Add(enemy->TypeID(), 1);
  if (battle.controlHero) battle.controlHero->OnKillEnemy.Raise(pos, type);

  const auto rolled = ProcessDropList(drops);
  const auto origin = last_boss ? BattleDropType::Boss
                      : elite   ? BattleDropType::Elite
                                : BattleDropType::Enemy;
  InBattle<Drops>().DropItem(rolled, pos, origin);
  if (doubleExp && origin == BattleDropType::Enemy) InBattle<Drops>().DropItem(rolled, pos, origin);
  battle.OnEnemyDeadEvent.Raise(true);
}

void Kills::AddEscapeEnemy(bool isBoss) {
  ++EscapeEnemyAmout;
  if (isBoss) ++EscapeBossAmount;
  TheBattle().OnEnemyEscaped.Raise();
}
