#include "battle/battle_run.h"
#include "battle/enemies/enemy.h"
#include "battle/modes/enemy_effects.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/base_weapon.h"
#include "tables/tower_tables.h"

namespace {

using Effect = DRChallengeMonsterEffect;

// An enemy of the tower who carries only the given effects, out of the hero's way.
struct TowerEffects : testing::Test {
  BattleRun run;
  TowerEffects() { run.Start({.level = 3001, .waves = false}); }
  Enemy& Carrier(const IntList& effects) {
    auto& active = InBattle<EnemyEffects>().RandomEnemyEffects;
    active.clear();
    for (const int32_t id : effects) active.push_back(Utils::Table::Load<Effect>(id));
    Enemy& enemy = run.Dummy({0, 11});
    enemy.cannotSearch = true;
    run.Play(1.5);
    return enemy;
  }
};

TEST_F(TowerEffects, EachActsOnAnEnemyWhoComesIntoView) {
  const std::pair<IntList, std::function<bool(Enemy&)>> cases[] = {
      {{21}, [](Enemy& e) { return e.buff.GetBuffData(ActorAttribute::EntityMoveSpeedRate) == 0.15f; }},
      {{42}, [](Enemy& e) { return e.EnemyReviveCount == 1 && e.EnemyRecoverHpParam == 0.3f; }},
      {{52}, [](Enemy& e) { return e.Weight == 0.95f; }},
      {{61, 63}, [](Enemy& e) { return e.EnemyMissPro == 25; }},  // the later row applies
      {{113}, [](Enemy& e) { return e.ShieldAmount == 3; }},
      {{123}, [](Enemy& e) { return e.buff.GetBuffData(ActorAttribute::BulletResistanceFire) == 0.5f; }},
  };
  for (const auto& [effects, holds] : cases) {
    Enemy& enemy = Carrier(effects);
    EXPECT_TRUE(holds(enemy)) << effects.front();
    enemy.ImmediatelyDead();
  }
}

TEST_F(TowerEffects, ADeathSplitsOnceHurtsTheWallAndCursesAHero) {
  run.Edit<Effect>(271).param1 = 1;
  Enemy& enemy = Carrier({173, 73, 271});
  const int64_t wall = TheBattle().wall->GetHp();
  const int32_t living = TheBattle().enemiesSpawn->EnemyCount;
  enemy.Kill();
  EXPECT_EQ(TheBattle().enemiesSpawn->EnemyCount, living + 2);
  EXPECT_LT(TheBattle().wall->GetHp(), wall);
  EXPECT_TRUE(TheBattle().controlHero->buff.IsNegativeBuff());
  run.Play(0.6);
  EXPECT_EQ(InBattle<Targets>().LivingEnemies().size(), 3u);
  for (Enemy* driplet : InBattle<Targets>().LivingEnemies()) driplet->Kill();
  run.Play(1);
  EXPECT_EQ(TheBattle().enemiesSpawn->EnemyCount, living - 1);
}

TEST_F(TowerEffects, AnUnknownSummonIsNotCounted) {
  run.Edit<Effect>(171).param2 = 9;
  Enemy& enemy = Carrier({171});
  const int32_t living = TheBattle().enemiesSpawn->EnemyCount;
  enemy.Kill();
  run.Play(1);
  EXPECT_EQ(TheBattle().enemiesSpawn->EnemyCount, living - 1);
}

TEST_F(TowerEffects, InAFuryEnemiesTakeOnlyItsBuffs) {
  constexpr int32_t kFury = 1003, kFrozen = 2452;
  Enemy& enemy = Carrier({kFury});
  const int32_t calm = enemy.Atk();
  InBattle<EnemyEffects>().SetTowerFury(true);
  enemy.EnemyFuryTrigger(Utils::Table::Load<Effect>(kFury)->TriggerSkill);
  enemy.AddBuffCustom(kFrozen, TheBattle().controlHero->FirstWeapon());
  EXPECT_EQ(enemy.Atk(), 2 * calm);
  EXPECT_FALSE(enemy.buff.IsFreezeBuff());
}

}  // namespace
