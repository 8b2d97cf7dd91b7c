#include "battle/units/wall.h"

#include "battle/battle_run.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/fight_save.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "data/heroes/hero_model.h"
#include "data/heroes/heroes.h"
#include "data/walls/walls.h"
#include "engine/ui/graphic.h"
#include "framework/skill_ids.h"
#include "tables/skill_tables.h"

namespace {

constexpr int32_t kSmouldering = 9003;  // a buff that burns it

struct WallInBattle : testing::Test {
  BattleRun run;
  LifeRef<Enemy> enemy;

  // With a thousand hit points, and a hero who leaves the enemies alone.
  Wall& Start() {
    run.Start({.waves = false});
    TheBattle().controlHero->weaponControl->ClearEquipWeapon();
    enemy = run.Dummy({2, 5});
    Wall& wall = *TheBattle().wall;
    wall.SetWallMaxHp(1000);
    wall.WallRecoveryHp(5000);
    return wall;
  }
  int32_t Hit(int32_t damage) {
    return TheBattle().wall->TakeDamage(*enemy, damage, nullptr, PopTextType::None);
  }
};

// All who stood before it come back at once, behind the loading view.
TEST_F(WallInBattle, StandsWhileAFightIsBeingRebuilt) {
  Start();
  InBattle<FightSave>().BeginRestore();
  EXPECT_EQ(Hit(2000), 0);
  EXPECT_FALSE(TheBattle().Settlement);
}

TEST_F(WallInBattle, CrumblesInStepsAndItsFallLosesTheBattle) {
  Wall& wall = Start();
  const float line = wall.WallPos().y;
  const struct {
    int32_t hit;
    WallHurtStaus state;
    float sunk;
  } steps[] = {{249, WallHurtStaus::Intact, 0},
               {1, WallHurtStaus::Worn, 0},
               {250, WallHurtStaus::Damage, 0.05f},
               {250, WallHurtStaus::SevereDamage, 0.1f},
               {999, WallHurtStaus::Death, 0.2f}};
  for (const auto& step : steps) {
    EXPECT_FALSE(TheBattle().GameOver);
    Hit(step.hit);
    run.Play(1.1);
    EXPECT_EQ(wall.GetWallHurtStaus(), step.state);
    EXPECT_FLOAT_EQ(wall.WallPos().y, line - step.sunk);
  }
  EXPECT_EQ(wall.dmgText->text, "0");
  EXPECT_TRUE(TheBattle().Settlement && !TheBattle().IsVictory);
}

TEST_F(WallInBattle, BeginsWithTheHealthThatScreensShow) {
  Global<Heroes>().heroModel->SetData(ActorAttribute::MaxHp, AttriOriginType::Type::Accssory, 300);
  EXPECT_EQ(Global<Walls>().FullHp(), 1300);
  run.Start({.waves = false});
  EXPECT_EQ(TheBattle().wall->MaxHp(), 1300);
}

TEST_F(WallInBattle, IsHurtByEnemiesThatReachIt) {
  Wall& wall = Start();
  run.Spawn(kGrunt, {-3.4f, 2.5f});
  EXPECT_TRUE(run.Until([&] { return wall.Hp < 1000; }, 10));
}

TEST_F(WallInBattle, IgnoresReducesAndOutlastsHits) {
  Wall& wall = Start();
  wall.EscapeInjuryCount = 2.5f;
  wall.UpdateDmgDownAmount(10);
  wall.DmgZeroDuration = 3;
  for (const auto& [hit, lost] : {std::pair{500, 0}, {500, 0}, {10, 0}, {11, 1}, {759, 749}})
    EXPECT_EQ(Hit(hit), lost) << hit;
  wall.AddBuffCustom(&wall, kSmouldering);
  run.Play(2.9);
  EXPECT_EQ(Hit(20), 0);  // the last stand
  EXPECT_EQ(wall.Hp, 250);
  run.Play(0.3);
  EXPECT_EQ(Hit(20), 10);
}

TEST_F(WallInBattle, ItsNumberFollowsWhatBuffsTakeAndMend) {
  constexpr int32_t kMending = 121002;
  Wall& wall = Start();
  for (const int32_t buff : {kSmouldering, kMending}) {
    const int64_t before = wall.Hp;
    wall.AddBuffCustom(&wall, buff);
    run.Play(1.6);
    EXPECT_NE(wall.Hp, before);
    EXPECT_EQ(wall.dmgText->text, std::to_string(wall.Hp));
  }
}

TEST_F(WallInBattle, ItsSkillsStrikeBackAndPushAway) {
  Global<Walls>().wallModel->UseWallUnLockSkills = {{2, 1}};
  auto& skill = run.Edit<DRSkillValue>(50401);
  skill.Type = Const::SkillType::WallAtkEnemy;
  skill.Param1 = 1;
  skill.Param2 = 0.15f;
  Wall& wall = Start();
  wall.EnemyRepelPro = 1;
  wall.EnemyRepelDistance = 2;
  enemy->_atk = 10;
  enemy->Weight = 0;
  Hit(1);
  EXPECT_EQ(enemy->Hp, BattleRun::kDummyHp - 2);
  run.Play(0.3);
  EXPECT_GT(enemy->WPosition().y, 5.2f);
  EXPECT_NEAR(enemy->WPosition().x, 2, 0.01);
}

}  // namespace
