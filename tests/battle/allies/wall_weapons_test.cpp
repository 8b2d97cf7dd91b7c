/*
 * Plays short fights behind a chosen wall and checks what the wall's own weapons do to the enemies
 * in front of it. In each test the run is created first, because it brings up the game state that
 * BuildWall then writes to, and the fight begins only after that. Harm is read from the crowd or a
 * single dummy, and the weapons still in play are counted by type. Other tests compare whole
 * fights with each other, by skill level or by chance, or carry a saved fight into a second run.
 */
#include "app/player_helpers.h"
#include "battle/allies/ally_run.h"
#include "battle/drops/drops.h"
#include "battle/scene/fight_save.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/wall.h"
#include "battle/weapons/wall/landmine_weapon.h"
#include "battle/weapons/wall/rolling_wood.h"
#include "data/walls/walls.h"
#include "engine/host/device.h"
#include "tables/wall_tables.h"
#include "wall.pb.h"

namespace {

constexpr int32_t kMines = 1, kLogs = 4, kBurningGround = 6, kFireMoat = 7, kSpringboards = 8,
                  kBurningLogs = 9, kClingingFire = 11;
constexpr int32_t kStoneWall = 1, kCandyWall = 2, kHauntedWall = 3;

// Swaps in the table row of the wall and replaces the set of unlocked skills. The set is cleared
// first, so nothing from an earlier choice stays unlocked. Call it before the fight begins.
void BuildWall(int32_t wall, const IntList& skills) {
  WallModel& model = *Global<Walls>().wallModel;
  model.WallTable = Utils::Table::Load<DRWall>(wall);
  model.UseWallUnLockSkills.clear();
  for (const int32_t skill : skills) model.UseWallUnLockSkills.Set(skill, 1);
}

// One wall with its unlocked skills. The candy and haunted walls list none, so the harm in their
// cases comes from the wall itself.
struct WallCase {
  const char* name;
  int32_t wall;
  IntList skills;
  double seconds;  // until it is at work
  bool burns = false;
};
struct EveryWallWeapon : testing::TestWithParam<WallCase> {};
INSTANTIATE_TEST_SUITE_P(WallWeapons, EveryWallWeapon,
                         testing::Values(WallCase{"mines", kStoneWall, {kMines}, 0.7},
                                         WallCase{"ground", kStoneWall, {kMines, kBurningGround}, 1.5},
                                         WallCase{"logs", kStoneWall, {kLogs}, 0.7},
                                         WallCase{"flame_logs", kStoneWall, {kLogs, kBurningLogs}, 0.7, true},
                                         WallCase{"moat", kStoneWall, {kFireMoat, kClingingFire}, 1, true},
                                         WallCase{"thorns", kCandyWall, {}, 1},
                                         WallCase{"bats", kHauntedWall, {}, 19.8}),
                         [](const auto& info) { return info.param.name; });

TEST_P(EveryWallWeapon, HurtsTheEnemiesAtTheWall) {
  const WallCase& test = GetParam();
  AllyRun run;
  BuildWall(test.wall, test.skills);
  run.Begin();
  run.Play(0.6);
  run.Crowd();
  run.crowd.push_back(run.Dummy({0.65f, 2.9f}));
  // A blow of 1 against the wall, for those weapons that answer an attack rather than act by
  // themselves.
  const auto attack = [&] { TheBattle().wall->TakeDamage(*run.crowd[0], 1, nullptr, PopTextType::None); };
  attack();
  // The candy wall does not answer until its skill is tapped: the first blow must leave the crowd
  // unhurt, and only the blow after the tap may count.
  if (test.wall == kCandyWall) {
    EXPECT_EQ(run.Harm(), 0);
    run.Tap("OnClickSkill", 0.1);
    attack();
  }
  run.Play(test.seconds);
  run.Picture(std::string("wall_") + test.name);
  EXPECT_GT(run.Harm(), 0);
  BuffData* burn = run.crowd[2]->buff.GetCacheBuff(BuffType::Burn);
  // Checked both ways: a case that is not marked as burning fails if it leaves a burn behind.
  EXPECT_EQ(burn != nullptr, test.burns);
  if (burn) EXPECT_GT(run.crowd[2]->BuffDamage(*burn), 0);
}

TEST(WallWeapons, TheFightWaitsWhileAChargingSkillIsExplained) {
  AllyRun run;
  BuildWall(kCandyWall, {});
  run.Begin();
  run.Play(0.6);
  // The first tap uses the skill. The second comes while it still charges, so it opens the
  // explanation and pauses the game instead.
  run.Tap("OnClickSkill", 1);
  run.Tap("OnClickSkill", 0.1);
  ASSERT_TRUE(run.Opens("UIRoleSkillTips"));
  EXPECT_TRUE(App::Current().Paused());
  Utils::UI::DeleteUI("UIRoleSkillTips");
  run.Play(0.1);
  EXPECT_FALSE(App::Current().Paused());
}

// What it does to a crowd that strikes the wall for half a minute: their wounds, the hits that it spares the
// wall, and how far they are thrown back.
double HelpOf(int32_t skill, int32_t level) {
  constexpr int32_t kBlow = 100, kAttack = 500, kHits = 300;
  AllyRun run;
  // A skill may replace another one, and then both are unlocked so that it has something to build
  // on. Without a base the skill is simply listed twice, which sets the same entry again.
  const int32_t base = Utils::Table::Load<DRWallSkill>(skill)->ReplaceId;
  BuildWall(kStoneWall, {base > 0 ? base : skill, skill});
  WallModel& model = *Global<Walls>().wallModel;
  // Level 0 means that the skill is locked while its base stays, which gives the value that level
  // 1 has to beat.
  if (level == 0) model.UseWallUnLockSkills.Erase(skill);
  // The record is copied, changed and put back as a whole, so whoever still holds the old one does
  // not see the new level.
  auto record = std::make_shared<proto::wall::WallInfo>(*model.WallInfo);
  (*record->mutable_skills())[skill] = level;
  model.WallInfo = record;
  run.Begin();
  run.Play(0.6);
  Wall& wall = *TheBattle().wall;
  // Set after the fight has begun, and the same in each run, so that two levels can be compared.
  // The health of 100 * 300 = 30000 is just enough for all blows at full strength.
  wall._atk = model.Dmg = kAttack;
  wall.SetWallMaxHp(kBlow * kHits);
  wall.Hp = wall._maxHp;
  run.Crowd();
  double help = 0;
  for (int32_t hit = 0; hit < kHits; ++hit) {
    run.Play(0.1);
    // The first ten of the crowd take turns, one blow each 0.1 s, which makes 30 s for 300 blows.
    Enemy& enemy = *run.crowd[size_t(hit) % 10];
    enemy._atk = kBlow;
    // Counts what the wall was spared: a blow of 100 that costs it 80 adds 20.
    help += kBlow - wall.TakeDamage(enemy, kBlow, nullptr, PopTextType::None);
  }
  // Distance is weighed like damage: an enemy that ends at y 3.5 adds 350, so throwing the crowd
  // back raises the result.
  for (const LifeRef<Enemy>& enemy : run.crowd) help += kBlow * enemy->WPosition().y;
  return help + double(run.Harm());
}

TEST(WallWeapons, EachLevelOfASkillHelpsMore) {
  IntMap levels;  // by skill
  {
    // Needed only to read the tables. It ends with the block, before HelpOf starts runs of its
    // own.
    const PlayerRun tables;
    LoadContent();
    for (const DRWallSkill& skill : Utils::Table::LoadAll<DRWallSkill>())
      if (skill.SkinSkillType == 0) levels.Set(skill.Id, int32_t(skill.SkillUpgrade.size()));
  }
  // Keeps the loop below from passing because the table gave it nothing to compare.
  EXPECT_GT(levels.size(), 10u);
  for (const auto& [skill, top] : levels) {
    // Each level must beat the one before it, not merely the locked skill.
    double before = HelpOf(skill, 0);
    for (int32_t level = 1; level <= top; ++level) {
      const double help = HelpOf(skill, level);
      EXPECT_GT(help, before) << "skill " << skill << ", level " << level;
      before = help;
    }
  }
}

TEST(WallWeapons, WhomASpringboardThrowsMissesABlow) {
  const auto lost = [](float chance) {
    AllyRun run;
    BuildWall(kStoneWall, {kSpringboards});
    run.Begin();
    Wall& wall = *TheBattle().wall;
    // Overrides the chance after the fight has begun, so that the two runs differ in nothing else.
    wall.EnemyRepelPro = chance;
    run.Spawn(kGrunt, {0, 2}).Hp = BattleRun::kDummyHp;
    run.Play(10);
    return wall._maxHp - wall.Hp;
  };
  // If the wall loses 1000 when nobody is thrown, it must lose less than 600 when the throw is
  // certain.
  EXPECT_LT(lost(1), 0.6 * double(lost(0)));
}

TEST(WallWeapons, LogsKeepTheirCooldownThroughAPause) {
  AllyRun run;
  BuildWall(kStoneWall, {kLogs});
  run.Begin();
  // This one does not set the logs off, as the check a second later shows. The dummy nearer to the
  // wall does.
  run.Dummy({0, 3.5f});
  run.Play(1);
  EXPECT_TRUE(WeaponRun::Out<RollingWood>().empty());
  run.Dummy({3.5f, 2.5f});
  ASSERT_TRUE(run.Until([] { return TheBattle().wall->weaponControl->EquipWeapons[0]->Launches() > 0; }, 1));
  // Stops the time of the fight while frames go on. A cooldown that ran on regardless would add to
  // the three logs.
  run.app.speed = 0;
  run.Play(0.5);
  EXPECT_EQ(WeaponRun::Out<RollingWood>().size(), 3u);
}

TEST(WallWeapons, WaitForEnemiesAndNotForACrate) {
  constexpr int32_t kCrate = 291900;
  AllyRun run;
  BuildWall(kStoneWall, {kMines, kBurningGround, kLogs});
  run.Begin();
  // The hero holds fire, so that no shot meddles with the crate.
  TheBattle().controlHero->FirstWeapon()->stopEmitter = true;
  run.Play(1);
  const Vec2 on_a_mine{0.65f, TheBattle().wall->WallPos().y + 1.5f};
  InBattle<Drops>().DropItem(kCrate, on_a_mine, BattleDropType::AutoSpawn);
  run.Play(1.5);
  EXPECT_EQ(InBattle<Drops>().brokenItems.size(), 1u);
  // All six mines still lie there although the crate came down on the place of one.
  EXPECT_EQ(WeaponRun::Out<Landmine>().size(), 6u);
  EXPECT_TRUE(WeaponRun::Out<RollingWood>().empty());
}

TEST(WallWeapons, BurningGroundHurtsInEachSecondThatItsPageNames) {
  constexpr int kBlast = 1, kSeconds = 8;
  for (const int32_t rate : {45, 60}) {
    AllyRun run;
    App::State<engine::Device>().frame_rate = rate;
    BuildWall(kStoneWall, {kMines, kBurningGround});
    run.Begin();
    run.Play(1);
    run.Dummy({0, 1.5f});  // sets it off
    run.Play(0.1);
    const Enemy& enemy = run.Dummy({-3.6f, 3.1f});  // on the last patch alone
    int hurts = 0;
    // Runs four seconds longer than the ground should burn, so that a hurt too many is counted as
    // well.
    for (const double end = Now().real + kSeconds + 4; Now().real < end;) {
      const int64_t before = enemy.Hp;
      run.Frame();
      // Counts frames in which health fell, not amounts: one for the blast and eight for the
      // burning make 9, at either frame rate.
      hurts += enemy.Hp < before;
    }
    EXPECT_EQ(hurts, kBlast + kSeconds) << rate;
  }
}

TEST(WallWeapons, AContinuedFightHasTheMinesThatWereLeft) {
  DataFolder device;
  const auto mines = [] {
    FloatList places;
    for (const Landmine* mine : WeaponRun::Out<Landmine>()) places.push_back(mine->Position().x);
    // Sorted, because a continued fight need not list its mines in the same order.
    std::ranges::sort(places);
    return places;
  };
  FloatList left;
  {
    // Both runs use the same folder, so this one must be closed before the next one opens it.
    AllyRun run(device.path);
    BuildWall(kStoneWall, {kMines});
    run.Begin();
    run.Play(1);
    ASSERT_EQ(mines().size(), 6u);
    Enemy& victim = run.Dummy(WeaponRun::Out<Landmine>()[1]->Position());
    run.Play(0.5);
    EXPECT_EQ(WeaponRun::Lost(victim), 0);  // the fuse burns
    run.Play(0.5);
    EXPECT_EQ(WeaponRun::Lost(victim), WallBaseWeapon::OfWallDamage(1.5f));
    victim.BombActor(INT32_MAX);
    left = mines();
    ASSERT_EQ(left.size(), 5u);
    InBattle<FightSave>().SaveBattle();
  }
  AllyRun run(device.path);
  BuildWall(kStoneWall, {kMines});
  run.Continue({.waves = false, .screen = true});
  run.Play(1);
  // Compares the exact places: a fresh set of six mines would fail, and so would five in other
  // spots.
  EXPECT_EQ(mines(), left);
}

}  // namespace
