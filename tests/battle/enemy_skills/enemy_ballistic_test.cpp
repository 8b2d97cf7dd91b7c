// The enemy's weapon set and its projectile skill.
#include "battle/enemy_skills/enemy_ballistic.h"

#include "battle/enemy_skills/enemy_ballistic_weapon.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/level_buffs.h"
#include "battle/units/slider_2d.h"
#include "battle/units/wall.h"
#include "battle/weapons/weapon_run.h"
#include "engine/assets/resources.h"
#include "tables/level_tables.h"

namespace {

constexpr int32_t kArcher = 1003;
constexpr int32_t kThornShot = 9001, kEmberSpit = 9003;

// An archer at (0, 6) who fires only when told to, and a hero who never does.
struct Duel : WeaponRun {
  Enemy& archer;
  int patterns = 0;

  // The frame lets the archer's own weapon arrive before Find looks for it. Its huge cooldown then
  // keeps it from shooting, so that the shots in a test come from Fire.
  Duel() : WeaponRun(kFireBird), archer(Dummy({0, 6}, kDummyHp, kArcher)) {
    weapon().stopEmitter = true;
    InBattle<BattleCheats>().GM_God = false;
    Frame();
    archer.Weapon()->Find(kThornShot)->_cooldown = 1e6;
  }
  // Writes the pattern as a new asset, under a fresh name so that no earlier pattern is found
  // instead, and fires it from (0, 6). The defaults come first; a field given again, such as
  // Distance=3, must override them.
  void Fire(const std::string& fields) {
    auto& resources = App::State<engine::Resources>();
    const std::string name = "Pattern" + std::to_string(++patterns);
    resources.Write(
        name,
        "+EnemyBallisticData DmgParams=1 Range=1 Speed=4 Distance=9 BallisticRes=EnemyBolt\n  " + fields);
    archer.Weapon()->ManualEmitterBallistic({0, 6}, {resources.Get(name).root});
  }
  static int64_t WallLoss() { return TheBattle().wall->MaxHp() - TheBattle().wall->Hp; }
};

TEST(EnemyBallistic, PatternsLayTheirShotsOut) {
  struct Shot {
    float angle;
    Vec2 at = {0, 6};
  };
  // Straight down is -90. Three lines over 60 degrees lie 30 apart, edge to edge; over a full
  // circle they lie 120 apart, since both edges would coincide. In the Rule case the outer two
  // start 0.5 further back.
  const std::pair<std::string, std::vector<Shot>> cases[] = {
      {"Angle=60 LineCount=3", {{-60}, {-90}, {-120}}},
      {"Angle=60 LineCount=3 clockwise=false", {{-120}, {-90}, {-60}}},
      {"Angle=360 LineCount=3", {{90}, {-30}, {-150}}},
      {"Angle=30 OneCount=2", {{-75}, {-75}}},
      {"ballisticType=Wave WaveDouble=true fixedTargetAngle=1,0", {{0}, {0}}},
      {"ballisticType=Rule OneCount=3 RuleRow=3 RuleSpacing=1 RuleArrowSpacing=0.5",
       {{-90, {-1, 6.5f}}, {-90}, {-90, {1, 6.5f}}}}};
  Duel run;
  // Shots stand still where they start, so their positions can be compared exactly.
  const engine::Pause still;
  for (const auto& [fields, shots] : cases) {
    SCOPED_TRACE(fields);
    run.Fire(fields);
    run.Frame();
    auto out = run.Out<EnemyBallistic>();
    ASSERT_EQ(out.size(), shots.size());
    for (const Shot& shot : shots) {
      const auto found = std::ranges::find_if(out, [&](EnemyBallistic* bullet) {
        return std::abs(bullet->object().Angle() - shot.angle) < 0.1f &&
               (bullet->Position() - shot.at).Length() < 0.01f;
      });
      ASSERT_NE(found, out.end()) << shot.angle;
      (*found)->Finish();
      // Each shot found is taken out, so two equal ones, such as both at -75, need two bullets.
      out.erase(found);
    }
  }
}

TEST(EnemyBallistic, EveryPathReachesTheWallWhichCanThrowItBack) {
  for (std::string path : {"Normal", "Tracking", "CurveTracking", "OpenFire", "Wave WaveSpd=9 WaveRange=1"}) {
    SCOPED_TRACE(path);
    Duel run;
    run.Fire("ballisticType=" + path);
    run.Play(2);
    const int64_t loss = run.WallLoss();
    EXPECT_GT(loss, 0);

    // From now on the wall throws every shot back: its loss must stay as it was and the archer
    // must be hurt instead.
    TheBattle().wall->BulletBackPro = 1;
    run.Fire("ballisticType=" + path);
    run.Play(3);
    EXPECT_EQ(run.WallLoss(), loss);
    EXPECT_GT(run.Lost(run.archer), 0);
    EXPECT_TRUE(run.Out().empty());
  }
}

TEST(EnemyBallistic, EndsOnceWithItsFollowUpAndItsDelayedExplosion) {
  Duel run;
  // At speed 4 the shot ends after 0.75 seconds at y = 3 and explodes at 1.25. After one second it
  // still waits beside its follow-up; after two only the follow-up flies, and the wall has lost
  // exactly one attack.
  run.Fire(
      "Distance=3 Range=5 ExplodeRange=1 ExplodeDmgTime=0.5\n"
      "  triggerData Range=1 Speed=1 Distance=5 BallisticRes=EmberBolt fixedTargetAngle=1,0");
  run.Play(1);
  EXPECT_EQ(run.Out().size(), 2u);
  EXPECT_EQ(run.WallLoss(), 0);
  run.Play(1);
  EXPECT_EQ(run.Out().size(), 1u);
  EXPECT_EQ(run.WallLoss(), run.archer.Atk());
}

TEST(EnemyBallistic, AShotOutlivesItsArcherAndNobodyElseIsPaidBackForIt) {
  Duel run;
  // The wall now pays back whoever hurts it. The shooter is dead by then and his object belongs to
  // another, who must not be charged.
  TheBattle().wall->EnemyunderAttackPro = TheBattle().wall->EnemyDmgParam = 1;
  run.Fire("Speed=3");
  run.Frame();
  run.archer.Kill();
  run.Play(0.5);
  Enemy& next = run.Dummy({2, 6}, run.kDummyHp, kArcher);
  ASSERT_EQ(&next, &run.archer) << "the pool has given his body to the next one";
  run.Frame();
  next.Weapon()->Find(kThornShot)->_cooldown = 1e6;
  run.Play(2.5);
  EXPECT_GT(run.WallLoss(), 0);
  EXPECT_EQ(run.Lost(next), 0);
}

TEST(EnemyBallistic, CrossfireMakesOnlyShotsHitHarder) {
  constexpr int32_t kCrossfire = 105, kFennec = 1017, kSapper = 1022;  // boomerangs, dynamite
  Duel run;
  run.Edit<DRLeveBuff>(kCrossfire).Param1 = 100;
  for (const int32_t shooter : {kArcher, kFennec, kSapper}) {
    // Measures the first loss that one shooter causes under the given rules. Anything thrown
    // earlier has to land before the measurement starts.
    const auto loss = [&](const IntList& rules) {
      InBattle<LevelBuffs>().SetTerms(rules);
      run.Play(3);  // what the last one has thrown lands
      const int64_t before = run.WallLoss();
      Enemy& enemy = run.Dummy({2, 6}, run.kDummyHp, shooter);
      enemy._atk = 10;  // in every wave
      run.Until([&] { return run.WallLoss() > before; }, 20);
      enemy.Kill();
      return run.WallLoss() - before;
    };
    const int64_t plain = loss({});
    ASSERT_GT(plain, 0);
    EXPECT_EQ(loss({kCrossfire}), shooter == kArcher ? 2 * plain : plain) << shooter;
  }
}

TEST(EnemyWeaponSet, FiresItsSkillsInTurnAndATriggerSkillOncePerCooldown) {
  Duel run;
  EnemyWeaponControler& set = *run.archer.Weapon();
  // The second skill waits behind the thorn, whose cooldown holds up the whole turn until it is
  // shortened below.
  set.EquipWeaponASync(kEmberSpit);
  run.Play(5);
  EXPECT_EQ(set.Find(kEmberSpit)->Launches(), 0) << "it is the thorn's turn";
  set.Find(kThornShot)->_cooldown = 1;
  run.Play(5);
  EXPECT_EQ(set.Find(kThornShot)->Launches(), 1);
  EXPECT_EQ(set.Find(kEmberSpit)->Launches(), 1);

  set.ClearEquipWeapon();
  // The triggers come at 0, 1 and 5 seconds. The second falls into the cooldown and is refused,
  // which leaves two launches.
  for (double wait : {1.0, 4.0, 1.0}) {
    set.ManualTriggerWeapon(kEmberSpit);
    run.Play(wait);
  }
  EXPECT_EQ(set.Find(kEmberSpit)->Launches(), 2);
}

TEST(EnemyLogicRoot, OnlyAnEliteShowsItsHitPoints) {
  constexpr int32_t kElite = 1006;
  Duel run;
  Enemy& elite = run.Dummy({2, 5}, 1000, kElite);
  elite.Hurt(250);
  run.Play(0.2);
  run.Picture("elite");
  ASSERT_TRUE(elite.object().FindBelow<Slider2D>(false));
  // 1000 hit points less 250 leave three quarters of the bar.
  EXPECT_FLOAT_EQ(elite.object().FindBelow<Slider2D>()->size.x, 0.75f);
  EXPECT_FALSE(run.archer.object().FindBelow<Slider2D>());
}

TEST(EnemyWeaponSet, ClearingDropsCommandSkillsAndLoadsInFlight) {
  Duel run;
  EnemyWeaponControler& set = *run.archer.Weapon();
  set.InitCommandWeapon({kEmberSpit});
  run.Play(0.1);
  set.EquipWeaponASync(kEmberSpit);
  // The load has only just been asked for, so its result arrives after the clearing and must be
  // dropped.
  set.ClearEquipWeapon();
  run.Play(0.1);
  EXPECT_TRUE(run.archer.object().AllBelow<BaseWeapon>().empty());
}

}  // namespace
