// An enemy from its set-up to its return to the pool.
#include "battle/effects/effect.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/quiet_field.h"
#include "battle/scene/kills.h"
#include "battle/scene/level_buffs.h"
#include "battle/scene/level_effects.h"
#include "battle/scene/targets.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "engine/render/snapshot.h"
#include "framework/enumerations/battle.h"
#include "framework/enumerations/constants.h"
#include "tables/enemy_tables.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"

namespace {

using testing::IsEmpty;

// kKing is spawned. The other three stand in ChangingTime as the form that an enemy turns into, so
// they must name rows that exist.
constexpr int32_t kRunner = 1002, kShellback = 1004, kKing = 2001, kCinderhorn = 2002;
constexpr int32_t kThorn = 9001;  // an enemy's weapon
// kFire is a key of DREnemy::Resistance, the other two are rows for AddBuff. The conditions "5:4"
// and "9:2454" below repeat kFire and kSlowed as text, so both places must change together.
constexpr int32_t kFire = 4, kSlowed = 2454, kBurning = 2705;

std::vector<Enemy*> Living() { return InBattle<Targets>().LivingEnemies(); }
int32_t EnemyCount() { return TheBattle().enemiesSpawn->EnemyCount; }

TEST(Enemies, EveryKindWalksIsDrawnAndDiesForGood) {
  QuietField field;
  int place = 0;
  for (const DREnemy& row : Utils::Table::LoadAll<DREnemy>()) {
    // Skills summon, dodge and stand still; they have tests of their own. Second forms stand here themselves.
    field.Edit<DREnemy>(row.Id).ChangingTime.clear();
    field.Edit<DREnemy>(row.Id).Skill.clear();
    field.Edit<DREnemy>(row.Id).TriggerSkill.clear();
    // Six stand in a row, 1.4 apart from x = -3.5 to 3.5, and each further row is 1.4 higher:
    // place 7 is at (-2.1, 6.4).
    field.Spawn(row.Id, {1.4f * float(place % 6) - 3.5f, 5 + 1.4f * float(place / 6)});
    ++place;
  }
  field.Play(1);
  field.Picture("enemies");
  for (Enemy* enemy : Living()) {
    EXPECT_LT(enemy->rgdb2d->velocity.y, 0) << enemy->EnemyName();
    // A shield would absorb the blow and leave its owner alive, but the counts below need everyone
    // dead after one Slay.
    enemy->ShieldAmount = 0;
    field.Slay(*enemy);
  }
  for (const char* picture : {"enemies_dying_1", "enemies_dying_2", "enemies_dying_3"}) {
    field.Play(0.11);
    field.Picture(picture);
  }
  // Lets the dying run out. Then pool and batch must be empty, and the kills must equal the number
  // of rows, so nobody is forgotten or booked twice.
  field.Play(3);
  EXPECT_EQ(BattleEntityPool::Instance()->nEnemyActiveNums, 0);
  EXPECT_EQ(BatchRender::Instance()->RealMonsterRenderCount(), 0);
  EXPECT_EQ(size_t(InBattle<Kills>().KillAmount), Utils::Table::LoadAll<DREnemy>().size());
  EXPECT_THAT(field.Shown<Effect>(), IsEmpty());
}

TEST(Enemies, WaveLevelAndLevelBuffsMakeTheirNumbers) {
  QuietField field;
  // Wave, level, buffs and weakening are all set before Spawn: the numbers are checked without a
  // frame in between, so they must be complete when it returns.
  DRWaves& wave = field.Edit<DRWaves>(TheBattle().enemiesSpawn->WavesTable->Id);
  wave.HpGrow = 2;
  wave.AtkGrow = 1.5f;
  wave.SpeedGrow = 2;
  DRLevel& level = field.Edit<DRLevel>(1);
  level.Hp = 3;
  level.Atk = 2;
  level.ChallengeLevel = 5;
  InBattle<LevelBuffs>().Datas = {{.type = LevelBuffType::Evolution, .Param1 = 50, .LevelBuff = {}},
                                  {.type = LevelBuffType::Rage, .Param1 = 100, .LevelBuff = {}}};
  InBattle<LevelEffects>().LevEff_EnemyWeaken = 20;
  Enemy& enemy = field.Spawn(kGrunt, {0, 9});
  const DREnemy& row = *enemy.tableData;
  // Hit points: the row's value with five challenge levels of growth, times wave 2, level 3,
  // Evolution 1.5 and weakening 0.8, which makes 7.2. Attack: wave 1.5, level 2 and Evolution 1.5
  // make 4.5; the 0.8 follows in the checks.
  const double hp = (row.Hp + 5 * row.HpGrowUp) * 2 * 3 * 1.5 * 0.8, atk = row.Atk * 1.5 * 2 * 1.5;
  EXPECT_NEAR(double(enemy.MaxHp()), hp, 1);
  EXPECT_EQ(enemy.Hp, enemy.MaxHp()) << "the weaker are not hurt";
  EXPECT_NEAR(enemy.Atk(), atk * 0.8, 1);
  // SpeedGrow doubles the speed and a Rage of 100 doubles it again.
  EXPECT_FLOAT_EQ(enemy.Speed(), row.Speed * 4);

  enemy.Powerful(0.2f, 0.2f, 0, 1);  // it has eaten another
  // The gain multiplies the finished numbers: an attack of 100 is weakened to 80 and then grows to
  // 96.
  EXPECT_NEAR(double(enemy.MaxHp()), hp * 1.2, 1);
  EXPECT_NEAR(enemy.Atk(), atk * 0.8 * 1.2, 1);
}

TEST(Enemies, TheyStopAtTheWallAndStrikeItAtIntervals) {
  QuietField field;
  Enemy& enemy = field.Spawn(kGrunt, {1, 2.5});
  const Wall& wall = *TheBattle().wall;
  ASSERT_TRUE(field.Until([&] { return wall.Hp < wall.MaxHp(); }, 5));
  const float interval = Const::GetTableFloatConst(Const::TableDefine::ConstType::HeroHurtInterval) / 1000;
  // The first strike has just landed. Three more follow after one, two and three intervals, which
  // makes four; the extra half keeps the check clear of the moment of a strike.
  field.Play(interval * 3.5);
  EXPECT_EQ(wall.MaxHp() - wall.Hp, 4 * enemy.Atk());
  EXPECT_NEAR(enemy.WPosition().y, TheBattle().enemy_min_y, 0.03);
  field.Picture("enemy_at_wall");
}

TEST(Enemies, ARuleMakesTheWeakStrongerToo) {
  constexpr int32_t kWellFed = 113, kRams = 121;  // 20% more attack · 40% harder at the wall
  QuietField field({kWellFed, kRams});
  field.Edit<DRWaves>(TheBattle().enemiesSpawn->WavesTable->Id).AtkGrow = 1;
  // So small an attack shows the rounding: 4 with 20% more is 4.8 and must become 5, not fall back
  // to 4. At the wall 5 × 1.4 gives the 7 below.
  field.Edit<DREnemy>(kGrunt).Atk = 4;
  const Wall& wall = *TheBattle().wall;
  EXPECT_EQ(field.Spawn(kGrunt, {1, 2.5}).Atk(), 5);
  ASSERT_TRUE(field.Until([&] { return wall.Hp < wall.MaxHp(); }, 5));
  EXPECT_EQ(wall.MaxHp() - wall.Hp, 7);
}

TEST(Enemies, TheRisingTemperMakesTheWeakStrongerToo) {
  constexpr int32_t kRisingTemper = 108;
  QuietField field({kRisingTemper});
  Enemy& grunt = field.Dummy({0, 8});
  // The numbers fit steps of 15% every 30 seconds: 5 becomes 5.75, rounded to 6. By second 95
  // three steps have added up to 1.45; compounded they would give 1.52.
  grunt._atk = 5;
  field.Play(31);
  EXPECT_EQ(grunt._atk, 6);

  // With a large attack, rounding to whole numbers cannot blur the ratio.
  field.Edit<DRLevel>(1).Atk = 1000;
  const auto attack_at = [&](int32_t second) {
    TheBattle().enemiesSpawn->fightTime = second;
    return double(field.Dummy({0, 8}).Atk());
  };
  EXPECT_NEAR(attack_at(95) / attack_at(0), 1.45, 0.01) << "who comes later is angry already";
}

TEST(Enemies, WhereTheyNeverRetreatOnlyAShockWaveMovesThem) {
  constexpr int32_t kNotOneStepBack = 122;
  QuietField field({kNotOneStepBack});
  Enemy& grunt = field.Dummy({0, 8});
  // Both pushes get the same 0.3 seconds. A dummy does not walk, so any change of y comes from the
  // push.
  grunt.UnifyRepel({}, 3, 1);
  field.Play(0.3);
  EXPECT_FLOAT_EQ(grunt.WPosition().y, 8);
  grunt.ActorRepel(3, {}, false);
  field.Play(0.3);
  EXPECT_GT(grunt.WPosition().y, 8);
}

TEST(Enemies, ABossAtTheSideIsWhollyInView) {
  constexpr float kSideOfView = 4.2f, kHalfWidth = 0.4f;
  QuietField field;
  const Enemy& king = field.Spawn(kKing, {9, 8});
  field.Play(0.1);
  // He is spawned beyond the side and must be moved in by half his own width: at size 2 his centre
  // has to stay below 3.4.
  EXPECT_LT(king.WPosition().x + kHalfWidth * king.size, kSideOfView);
}

TEST(Enemies, AZigzagTurnsAtTheEdgeHoweverLargeItIs) {
  QuietField field;
  for (const float size : {1.0f, 2.5f}) {
    Enemy& flyer = field.Spawn(kFlyer, {2.5f, 11});
    flyer.size = size;
    EXPECT_GT(flyer.rgdb2d->velocity.x, 0);
    field.Play(2);
    EXPECT_LT(flyer.rgdb2d->velocity.x, 0) << size;
  }
}

TEST(Enemies, ResistancesImmunitiesAndTheDebutProtectThem) {
  QuietField field;
  DREnemy& row = field.Edit<DREnemy>(kGrunt);
  row.DebutAction = "Enter";
  row.BuffTypeImmune = {int32_t(BuffType::SpeedSlow)};
  Enemy& enemy = field.Dummy({0, 8});
  // The enemy is its own attacker. The field's weapon deals kFire damage, which is why the
  // Resistance entries below change the result.
  const auto burn = [&] { return enemy.TakeDamage(enemy, 100, &field.weapon(), PopTextType::None); };
  EXPECT_EQ(burn(), 0);
  field.Play(enemy.DebutActionTime);
  // Damage is multiplied by one minus the resistance, so -0.5 turns 100 into 150. The row changes
  // while the enemy lives, so the hit must read it afresh.
  for (auto [resistance, damage] : {std::pair{0.25f, 75}, {-0.5f, 150}, {1, 0}}) {
    row.Resistance = {{kFire, resistance}};
    EXPECT_EQ(burn(), damage) << resistance;
  }
  row.Resistance = {{kFire, 0.2f}};
  EXPECT_EQ(enemy.TakeDamage(enemy, 100, &field.weapon(), PopTextType::CritDmg), 80) << "no longer critical";
  EXPECT_EQ(enemy.AddBuff(kSlowed, nullptr, nullptr), nullptr);
}

TEST(Enemies, TriggeredSkillsFireWhenTheirConditionIsMet) {
  struct Case {
    const char* condition;
    std::function<void(Enemy&)> cause;
  };
  // The number before the colon is the kind of condition, the one after it its parameter. "2:3"
  // asks for a way of 3, and the cause moves the enemy by 3.1; "3:50" asks for half the hit
  // points, and the cause goes one below.
  const Case cases[] = {
      {"1", [](Enemy& e) { QuietField::Hit(e, e, 1); }},
      {"2:3", [](Enemy& e) { e.SetPosition(e.WPosition() - Vec2{0, 3.1f}); }},
      {"3:50", [](Enemy& e) { e.Hp = e.MaxHp() / 2 - 1; }},
      {"5:4", [](Enemy& e) { e.TakeDamage(e, 1, &QuietField::weapon(), PopTextType::None); }},
      {"6", [](Enemy& e) { e.SetPosition({0, 8}); }},
      {"7", [](Enemy& e) { QuietField::Slay(e); }},
      {"8:4", [](Enemy& e) { e.SetPosition({0, 4}); }},
      {"9:2454", [](Enemy& e) { e.AddBuff(kSlowed, nullptr, nullptr); }},
  };
  QuietField field;
  DREnemy& row = field.Edit<DREnemy>(kGrunt);
  row.TriggerSkill = {kThorn};
  for (const Case& c : cases) {
    row.TriggerSkillValue = c.condition;
    Enemy& enemy = field.Dummy({0, 14});  // above the view
    // A quiet second first, to show that the skill does not start before its cause.
    field.Play(1);
    const Ref<BaseWeapon> skill = enemy.Weapon()->Find(kThorn);
    EXPECT_FALSE(skill->isWeaponTriggered) << c.condition;
    c.cause(enemy);
    EXPECT_TRUE(field.Until([&] { return skill && skill->isWeaponTriggered; }, 1)) << c.condition;
    enemy.ImmediatelyDead();
  }
}

TEST(Enemies, AHitThatAShieldAbsorbsHurtsNobody) {
  QuietField field;
  DREnemy& row = field.Edit<DREnemy>(kGrunt);
  row.TriggerSkill = {kThorn};
  row.TriggerSkillValue = "4";
  Enemy& enemy = field.Dummy({0, 8});
  field.Frame();
  enemy.SetShildValue(1);
  // The first hit uses up the shield of 1 and must not count as being hurt; the second reaches the
  // hit points and sets the skill off.
  for (const bool hurts : {false, true}) {
    field.Hit(enemy, enemy, 1);
    EXPECT_EQ(enemy.Weapon()->Find(kThorn)->isWeaponTriggered, hurts);
  }
}

TEST(Enemies, OneWithRevivalsIsBookedOnce) {
  QuietField field;
  Enemy& enemy = field.Dummy({0, 8}, 100);
  enemy.EnemyReviveCount = 2;
  enemy.EnemyRecoverHpParam = 0.5f;
  for (int death = 1; death <= 2; ++death) {
    field.Slay(enemy);
    EXPECT_EQ(enemy.Hp, 50);
  }
  field.Slay(enemy);
  // One more blow at somebody already dead, which must not be booked again.
  field.Slay(enemy);
  EXPECT_EQ(InBattle<Kills>().KillAmount, 1);
}

TEST(Enemies, AReusedOneKeepsNothingOfItsLastLife) {
  QuietField field;
  field.Edit<DREnemy>(kGrunt).ChangingTime = {0, kRunner};
  Enemy& first = field.Spawn(kGrunt, {0, 8});
  const float speed = first.Speed();
  // From here each line leaves another kind of trace on the object: field, shield, area, buff and
  // attribute. A new kind of state that outlasts a frame belongs here too.
  first.turn_table = 1;
  first.EnemyReviveCount = 3;
  first.SetShildValue(5);
  first.EnterFreezingArea(true, 9, 0.1f);
  first.AddBuff(kSlowed, nullptr, nullptr);
  first.ActorBase::SetData(ActorAttribute::ApReduce, AttriOriginType::Type::Base, 9);
  field.Frame();
  first.ImmediatelyDead();

  field.Edit<DREnemy>(kGrunt).ChangingTime = {};
  Enemy& second = field.Spawn(kGrunt, {0, 8});
  // Without the same object from the pool the checks below would prove nothing.
  ASSERT_EQ(&second, &first);
  EXPECT_EQ(second.Speed(), speed);
  EXPECT_EQ(second.turn_table, 0);
  EXPECT_EQ(second.ApReduce(), 0);
  EXPECT_THAT(field.Shown<Effect>(second.object()), IsEmpty());
  // One blow is enough only if the shield of 5 and the three revivals are gone.
  field.Slay(second);
  EXPECT_TRUE(second.IsDead);
}

TEST(Enemies, ABossThatTransformsHandsItsPlaceToItsNewForm) {
  for (const char* effect : {"Explorer_Canon_召唤", ""}) {
    QuietField field;
    // With 0 as its first number the change comes at death; with 1, as in the next test, it comes
    // after a second of life.
    field.Edit<DREnemy>(kKing).ChangingTime = {0, kCinderhorn};
    Enemy& king = field.Spawn(kKing, {0, 9});
    king.HenshinEffect = effect;
    king.exp = 7;
    field.Play(king.DebutActionTime);
    // The fire bites about twenty times in the two seconds watched below, so it would strike while
    // the king is giving way to the new form.
    field.Edit<DRBuff>(kBurning).TriggerTime = 0.1f;
    king.AddBuff(kBurning, TheBattle().controlHero.Get(), nullptr);
    field.Slay(king);
    const bool fell =
        field.Until([] { return InBattle<Targets>().BossEnemys.empty(); }, 2);  // and his entrance
    EXPECT_FALSE(fell) << "the fire must not fell him beside his new form";
    ASSERT_EQ(Living().size(), 1u) << effect;
    Enemy& dragon = *Living()[0];
    EXPECT_EQ(dragon.tableData->Id, kCinderhorn);
    EXPECT_EQ(dragon.spawninfo.type, ActorType::EnemyBoss);
    EXPECT_EQ(dragon.exp, 7);
    EXPECT_THAT(InBattle<Targets>().BossEnemys, testing::ElementsAre(LifeRef<Enemy>(dragon)));
    // A change of form is no kill. King and dragon share one place in the count, so it falls to 0
    // with the dragon.
    EXPECT_EQ(InBattle<Kills>().KillAmount, 0);
    field.Slay(dragon);
    EXPECT_EQ(EnemyCount(), 0);
  }
}

TEST(Enemies, ATransformationSparesTheNextLifeOfTheObjectAndNeedsARow) {
  QuietField field;
  field.Edit<DREnemy>(kGrunt).ChangingTime = {1, kShellback};
  Enemy& old = field.Dummy({0, 9});
  old.HenshinEffect = "Explorer_Canon_召唤";
  field.Play(1.05);
  old.ImmediatelyDead();  // while the effect plays
  field.Play(0.15);
  field.Edit<DREnemy>(kGrunt).ChangingTime = {0, 4711};
  Enemy& next = field.Spawn(kGrunt, {2, 9});
  ASSERT_EQ(&next, &old);
  field.Play(1);
  // One is the form that the old enemy's change still brings, the other is the new grunt, which
  // that change must leave alone.
  EXPECT_EQ(Living().size(), 2u);
  EXPECT_EQ(EnemyCount(), 2);
  // There is no row 4711, so this death must be final.
  field.Slay(next);
  EXPECT_TRUE(next.IsDead);
}

TEST(Enemies, OneThatEscapesInTheGoldModeIsOffEveryList) {
  QuietField field;
  field.Edit<DREnemy>(kGrunt).EnemyCategory = int32_t(ActorType::EnemyEliteEx);
  Enemy& elite = field.Spawn(kGrunt, {0, 16});
  ASSERT_EQ(InBattle<Targets>().EliteList.size(), 1u);
  // The mode changes after the spawn, so that the elite is on its list before it escapes.
  TheBattle().gameMode = GameMode::Gold;
  field.Frame();
  EXPECT_TRUE(elite.IsDead);
  EXPECT_THAT(InBattle<Targets>().EliteList, IsEmpty());
  EXPECT_EQ(InBattle<Kills>().EscapeEnemyAmout, 1);
  EXPECT_EQ(EnemyCount(), 0);
}

TEST(Enemies, OneThatWasWronglyExpectedToDieBecomesATargetAgain) {
  QuietField field;
  Enemy& enemy = field.Dummy({0, 8});
  enemy.ExpectHp = 0;
  // An enemy expected to die is no target. After 3.9 seconds it is still off the list, after 5.2
  // it must be back.
  field.Play(3.9);
  EXPECT_THAT(InBattle<Targets>().visibleEnemyList, IsEmpty());
  field.Play(1.3);
  EXPECT_EQ(InBattle<Targets>().visibleEnemyList.size(), 1u);

  enemy.ShieldAmount = 1;
  enemy.ExpectHp = 0;
  field.Slay(enemy);
  EXPECT_EQ(enemy.ExpectHp, enemy.Hp) << "the shield has absorbed what should have killed it";
}

TEST(Enemies, AHitFlashesInTheBatchAsItDoesWithoutIt) {
  for (bool batched : {true, false}) {
    QuietField field;
    App::State<BuildSettings>().OffBatchRender = !batched;
    Enemy& enemy = field.Dummy({0, 8});
    EXPECT_EQ(BatchRender::Instance()->RealMonsterRenderCount(), batched ? 1 : 0);
    engine::Snapshot snapshot(150, 267);
    const auto brightness = [&] {
      const auto& screen = App::State<engine::Screen>();
      const Vec2 canvas = screen.WorldToCanvas(enemy.WPosition()) * screen.PixelsPerUnit();
      // The middle of the image is (75, 133) and its rows run downwards, so y is subtracted: a
      // canvas point (10, 20) is read at (85, 113).
      return snapshot.Take().At(75 + int(canvas.x), 133 - int(canvas.y)) & 0xff;  // blue: grunts have little
    };
    const uint32_t calm = brightness();
    enemy.HurtChangeFillColor();
    EXPECT_GT(brightness(), calm + 60) << batched;
    field.Play(0.25);
    EXPECT_LT(brightness(), calm + 60) << batched;
  }
}

}  // namespace
