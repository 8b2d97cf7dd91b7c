/*
 * Gives one enemy a chosen set of tower effects and checks what they do to it, its neighbours, the
 * wall and the hero. The fixture starts a battle without waves, and its helper swaps the battle's
 * shared effect list before it spawns a dummy and runs the clock. The tests then hit, kill or
 * enrage that dummy and read the state back. Edits to table rows come before the spawn, so that
 * the enemy meets the changed values.
 */
#include "battle/battle_run.h"
#include "battle/enemies/enemy.h"
#include "battle/modes/enemy_effects.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/base_weapon.h"
#include "framework/enumerations/battle.h"
#include "tables/enemy_tables.h"
#include "tables/tower_tables.h"

namespace {

using Effect = DRChallengeMonsterEffect;

constexpr int32_t kFrozen = 2452, kBurning = 2453, kStunned = 2455, kParalysed = 2520;  // buffs

// Whether the buff would end this many seconds sooner than its row says.
bool Shortens(Enemy& enemy, int32_t buff, float seconds) {
  // Time left is the buff's end minus the game clock. Passing 0 seconds checks that the buff keeps
  // its full time, as effect 31 must leave burning alone while it cuts freezing by 0.4.
  const float left = float(enemy.AddBuff(buff, nullptr, nullptr)->EndTime - Now().game);
  return std::abs(Utils::Table::Load<DRBuff>(buff)->Time - seconds - left) < 0.05f;
}

// Returns the HP really lost, not the damage asked for, so 0 means the hit was absorbed.
int64_t Hit(Enemy& enemy, int32_t damage) {
  const int64_t before = enemy.Hp;
  enemy.TakeDamage(*TheBattle().controlHero, damage, nullptr, PopTextType::None);
  return before - enemy.Hp;
}

// An enemy of the tower who carries only the given effects, out of the hero's way.
struct TowerEffects : testing::Test {
  BattleRun run;
  TowerEffects() { run.Start({.level = 3001, .waves = false}); }
  Enemy& Carrier(const IntList& effects) {
    // A reference to the battle's own list: enemies spawned later in the same test meet these
    // effects too, until the next call replaces them.
    auto& active = InBattle<EnemyEffects>().RandomEnemyEffects;
    active.clear();
    for (const int32_t id : effects) active.push_back(Utils::Table::Load<Effect>(id));
    Enemy& enemy = run.Dummy({0, 11});
    enemy.cannotSearch = true;
    // The effects act once the enemy is in view, so time must pass before a test looks at it.
    run.Play(1.5);
    return enemy;
  }
};

TEST_F(TowerEffects, EachActsOnAnEnemyWhoComesIntoView) {
  const std::pair<IntList, std::function<bool(Enemy&)>> cases[] = {
      {{12}, [](Enemy& e) { return e.Hp == 1'200'000 && e.MaxHp() == e.Hp; }},
      {{31}, [](Enemy& e) { return Shortens(e, kFrozen, 0.4f) && Shortens(e, kBurning, 0); }},
      {{83}, [](Enemy& e) { return Shortens(e, kBurning, 2.5f); }},
      {{92}, [](Enemy& e) { return Shortens(e, kParalysed, 0.5f); }},
      {{103}, [](Enemy& e) { return Shortens(e, kStunned, 1); }},
      {{241}, [](Enemy& e) { return e.buff.GetBuffData(ActorAttribute::BulletResistancePhysical) == 0.2f; }},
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

TEST_F(TowerEffects, WoundsSetOffHealingSpeedAndShields) {
  // With param1 at 1 these chance effects fire for certain, and the result doesn't hang on a dice
  // roll.
  for (const int32_t by_chance : {201, 251}) run.Edit<Effect>(by_chance).param1 = 1;
  constexpr int64_t kLeft = 100'000;
  const std::pair<int32_t, std::function<bool(Enemy&)>> cases[] = {
      {141, [](Enemy& e) { return e.Hp >= kLeft + 9'000; }},
      {201, [](Enemy& e) { return e.Hp > kLeft; }},
      {213, [](Enemy& e) { return Hit(e, 100) == 0; }},
      {231, [](Enemy& e) { return e.buff.GetBuffData(ActorAttribute::EntityMoveSpeedRate) == 0.3f; }},
      {251, [](Enemy& e) { return e.ShieldAmount == 1; }},
  };
  for (const auto& [effect, holds] : cases) {
    Enemy& enemy = Carrier({effect});
    // The hit of 1 brings 100,001 down to exactly kLeft, so whatever stands above kLeft afterwards
    // was healed.
    enemy.Hp = kLeft + 1;
    Hit(enemy, 1);
    run.Play(1.1);
    EXPECT_TRUE(holds(enemy)) << effect;
    enemy.ImmediatelyDead();
  }
}

TEST_F(TowerEffects, AKillingBlowSetsOffNeitherHealingNorAShield) {
  for (const int32_t by_chance : {201, 251}) run.Edit<Effect>(by_chance).param1 = 1;
  Enemy& enemy = Carrier({201, 251});
  Hit(enemy, BattleRun::kDummyHp);
  EXPECT_TRUE(enemy.IsDead);
  // Checked apart from IsDead, since a heal set off by the last blow could raise the HP of an
  // enemy already marked dead.
  EXPECT_LT(enemy.Hp, 1);
  EXPECT_EQ(enemy.ShieldAmount, 0);
}

TEST_F(TowerEffects, ADeathHelpsNeighboursAndHindersAHero) {
  for (const int32_t by_chance : {191, 261, 281}) run.Edit<Effect>(by_chance).param1 = 1;
  Enemy& enemy = Carrier({183, 191, 261, 281});
  Enemy& neighbour = run.Dummy({1, 11});
  run.Play(0.2);
  // Lowered so that the healing has room to show.
  neighbour.Hp = 1000;
  enemy.Kill();
  EXPECT_GT(neighbour.Hp, 1000);
  EXPECT_EQ(neighbour.ShieldAmount, 1);
  const Buff& hero = TheBattle().controlHero->buff;
  EXPECT_TRUE(hero.IsVertigoBuff());
  // The exact count catches an effect that is missing as well as one applied twice.
  EXPECT_EQ(hero.GetBuffs().size(), 2u);
}

TEST_F(TowerEffects, ADeathSplitsOnceHurtsTheWallAndCursesAHero) {
  run.Edit<Effect>(271).param1 = 1;
  Enemy& enemy = Carrier({173, 73, 271});
  const int64_t wall = TheBattle().wall->GetHp();
  const int32_t living = TheBattle().enemiesSpawn->EnemyCount;
  enemy.Kill();
  // The count moves within Kill itself: one dead and three driplets added gives living + 2. The
  // driplets are looked for in the scene only after 0.6 seconds.
  EXPECT_EQ(TheBattle().enemiesSpawn->EnemyCount, living + 2);
  EXPECT_LT(TheBattle().wall->GetHp(), wall);
  EXPECT_TRUE(TheBattle().controlHero->buff.IsNegativeBuff());
  run.Play(0.6);
  EXPECT_EQ(InBattle<Targets>().LivingEnemies().size(), 3u);
  // Effect 173 is still in the list here, so a driplet that split again would keep the count above
  // living - 1.
  for (Enemy* driplet : InBattle<Targets>().LivingEnemies()) driplet->Kill();
  run.Play(1);
  EXPECT_EQ(TheBattle().enemiesSpawn->EnemyCount, living - 1);
}

TEST_F(TowerEffects, AWallThatStrikesBackDoesNotKillTheDyingAgain) {
  Enemy& enemy = Carrier({73});
  Wall& wall = *TheBattle().wall;
  // Effect 73 makes the dying enemy hurt the wall, and this wall hits back, so one death could set
  // off another. The hit has to return with the enemy dead.
  wall.EnemyunderAttackPro = 100;
  wall.EnemyDmgParam = 1;
  Hit(enemy, 2 * BattleRun::kDummyHp);
  EXPECT_TRUE(enemy.IsDead);
}

TEST_F(TowerEffects, AnUnknownSummonIsNotCounted) {
  // No summon answers to 9. Counting one anyway would leave the total too high for good, as
  // nothing would appear that could die and lower it.
  run.Edit<Effect>(171).param2 = 9;
  Enemy& enemy = Carrier({171});
  const int32_t living = TheBattle().enemiesSpawn->EnemyCount;
  enemy.Kill();
  run.Play(1);
  EXPECT_EQ(TheBattle().enemiesSpawn->EnemyCount, living - 1);
}

TEST_F(TowerEffects, InAFuryEnemiesTakeOnlyItsBuffs) {
  constexpr int32_t kFury = 1003;
  Enemy& enemy = Carrier({kFury});
  const int32_t calm = enemy.Atk();
  // The flag covers enemies who arrive later, while those already present need EnemyFuryTrigger.
  InBattle<EnemyEffects>().SetTowerFury(true);
  enemy.EnemyFuryTrigger(Utils::Table::Load<Effect>(kFury)->TriggerSkill);
  enemy.AddBuffCustom(kFrozen, TheBattle().controlHero->FirstWeapon());
  EXPECT_EQ(enemy.Atk(), 2 * calm);
  EXPECT_FALSE(enemy.buff.IsFreezeBuff());

  Enemy& late = Carrier({kFury, 12});
  EXPECT_EQ(late.Atk(), 2 * calm) << "he joins in";
  EXPECT_EQ(late.Hp, 1'200'000) << "with the floor's own effects";

  InBattle<EnemyEffects>().SetTowerFury(false);
  // Too far off to be in view, this enemy gets the trigger first and moves in afterwards. The flag
  // is down, so its doubled attack can come only from the trigger.
  Enemy& unseen = run.Dummy({0, 30});
  run.Play(1);
  unseen.EnemyFuryTrigger(Utils::Table::Load<Effect>(kFury)->TriggerSkill);
  unseen.SetPosition({0, 11});
  run.Play(1.5);
  EXPECT_EQ(unseen.Atk(), 2 * calm);
  EXPECT_EQ(unseen.Hp, 1'200'000) << "with them, too";

  InBattle<EnemyEffects>().SetTowerFury(true);
  Carrier({kFury, 171}).Kill();
  run.Play(1.5);
  // Takes the last enemy in the list for the summon, which the type check below confirms.
  const Enemy& driplet = *InBattle<Targets>().LivingEnemies().back();
  EXPECT_EQ(driplet.GetType(), ActorType::EnemySummon);
  EXPECT_EQ(driplet.buff.GetBuffData(ActorAttribute::ApRate), 1) << "summons do, too";
}

TEST_F(TowerEffects, AreNeverTwoOfOneKind) {
  // Bound once, this reference shows the result of each new draw. The draw is random, hence the
  // hundred rounds.
  const auto& drawn = InBattle<EnemyEffects>().RandomEnemyEffects;
  for (int draw = 0; draw < 100; ++draw) {
    InBattle<EnemyEffects>().RuinsRandomEnemyEffects({2, 3});
    ASSERT_NE(drawn.at(0)->Type, drawn.at(1)->Type);
  }
}

TEST_F(TowerEffects, HeavyFeetNeverMakeAnEnemyLighter) {
  // Starts the enemy at a weight above the 0.95 that effect 52 gives, to show that the effect
  // can't pull it down.
  run.Edit<DREnemy>(kGrunt).Weight = 1;
  EXPECT_EQ(Carrier({51}).Weight, 1);
}

}  // namespace
