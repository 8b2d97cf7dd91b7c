// Claws, dolls, drones, gears, mechas and the snake.
#include "battle/drops/drops.h"
#include "battle/effects/damage_text.h"
#include "battle/projectiles/ballistic.h"
#include "battle/units/wall.h"
#include "battle/weapons/machinery/claw_machine_weapon.h"
#include "battle/weapons/machinery/doll_bomb_bullet.h"
#include "battle/weapons/machinery/drones_effect.h"
#include "battle/weapons/machinery/drones_weapon.h"
#include "battle/weapons/machinery/machine_snake_weapon.h"
#include "battle/weapons/machinery/mecha_effect.h"
#include "battle/weapons/machinery/mecha_weapon.h"
#include "battle/weapons/weapon_run.h"
#include "tables/enemy_tables.h"

namespace {

namespace Skill = Const::SkillType;

// Role numbers of the six heroes whose machines are tried here.
constexpr int32_t kClaw = 501038, kDolls = 501039, kDrones = 501040, kGears = 501041, kMechas = 501042,
                  kSnake = 501043;

TEST(Claw, HurtsAllButCarriesOnlyTheLight) {
  WeaponRun run(kClaw);
  auto& weapon = run.weapon<ClawMachineWeapon>();
  // A chance of 2 to catch and of 0 to drop take luck out of the test, so what is carried depends
  // on weight alone.
  weapon.CatchChance = 2;
  weapon.DropChance = 0;
  // The table row is edited before a dummy is made from it. The other dummy is of the default kind
  // and light enough to be carried.
  run.Edit<DREnemy>(kFlyer).Weight = 1;
  Enemy& light = run.Dummy({0, 3});
  Enemy& heavy = run.Dummy({0.6f, 3.1f}, BattleRun::kDummyHp, kFlyer);
  run.FireOnce();
  run.Play(2.5);
  EXPECT_EQ(WeaponRun::Lost(light), weapon.damage());
  EXPECT_GT(WeaponRun::Lost(heavy), 0);
  // The start at 3 less 0.1 of slack, plus the full distance of the lift. The heavy one must still
  // be below 4 by then.
  EXPECT_GE(light.WPosition().y, 2.9f + weapon.MoveDis);
  EXPECT_LT(heavy.WPosition().y, 4);
}

TEST(Claw, KeepsWhatItHoldsWhenOthersComeDownBesideIt) {
  WeaponRun run(kClaw);
  auto& weapon = run.weapon<ClawMachineWeapon>();
  weapon.CatchChance = 2;
  weapon.DropChance = 0;
  // Two claws, and each could hold all three dummies, so the second comes down beside what the
  // first already carries.
  weapon.EffectAmount = 2;
  weapon.CatchNum = 3;
  const std::array crowd{&run.Dummy({-0.5f, 3}), &run.Dummy({0, 3}), &run.Dummy({0.6f, 3})};
  run.FireOnce();
  float height = 3;
  for (int frame = 0; frame < 120; ++frame) {
    run.Frame();
    // All three are measured against the height that the first one had a frame ago. So nobody may
    // sink by more than 0.01, and nobody may fall behind the others.
    for (const Enemy* enemy : crowd) ASSERT_GE(enemy->WPosition().y, height - 0.01f);
    height = crowd[0]->WPosition().y;
  }
  EXPECT_GE(height, 3 + weapon.MoveDis);
}

TEST(Dolls, EachBouncesOnceToAnotherEnemyInReach) {
  WeaponRun run(kDolls);
  run.Take(Skill::DollBombJump);
  const Enemy& struck = run.Dummy({0, 2.5f});
  const Enemy& next = run.Dummy({1.6f, 3});
  const Enemy& far = run.Dummy({0, 9});
  // Totals grow by one damage a round for both dummies. A second bounce would hurt the first one
  // again, and a missing one would leave the neighbour behind.
  for (int i = 1; i <= 3; ++i) {
    run.FireOnce();
    run.Play(2);
    EXPECT_EQ(WeaponRun::Lost(struck), i * run.weapon().damage());
    EXPECT_EQ(WeaponRun::Lost(next), i * run.weapon().damage());
  }
  EXPECT_EQ(WeaponRun::Lost(far), 0);
}

TEST(Dolls, LandWhereTheyWereAimed) {
  WeaponRun run(kDolls);
  Enemy& runner = run.Dummy({0, 8});
  const Enemy& follower = run.Dummy({0, 8.3f});
  run.FireOnce();
  // The doll must be in flight before its target moves. Earlier, the aim itself would go to the
  // new place.
  ASSERT_TRUE(run.Until([&] { return !run.Out<DollBombBullet>().empty(); }, 1));
  // He leaves for the far side. The doll still comes down at (0, 8) and hurts the one standing 0.3
  // behind that spot.
  runner.SetPosition({3, 3});
  run.Play(1);
  EXPECT_EQ(WeaponRun::Lost(runner), 0);
  EXPECT_EQ(WeaponRun::Lost(follower), run.weapon().damage());
}

TEST(Drones, FlyInArrowheads) {
  WeaponRun run(kDrones);
  auto& weapon = run.weapon<DronesWeapon>();
  const Vec2 tip = run.hero().WPosition() + Vec2{0, weapon.Edgedistance};
  // Places 0 and 2 are the wings and place 1 the tip. Place 3 repeats place 0 three units higher,
  // where the next arrowhead begins.
  const Vec2 offsets[] = {{3, 0.7f}, {0, 0}, {-3, 0.7f}, {3, 3.7f}};
  for (int32_t i = 0; i < 4; ++i)
    EXPECT_LT((weapon.DronesPos(i, true) - tip - offsets[i]).Length(), 1e-4) << i;
}

TEST(Drones, ShotsHitAtTheTopOfTheFieldFromBothSidesAndPassThrough) {
  WeaponRun run(kDrones);
  // The weapon's own shots are put off, so that every hit comes from a shot emitted here.
  run.weapon().ReadyIn(1e6);
  const Enemy& upper = run.Dummy({0, 9.5f});
  const Enemy& next = run.Dummy({0, 8.5f});
  const Enemy& spared = run.Dummy({0, 7.5f});
  // A shot starts on the middle line at the given height, with its direction given outright, and
  // has a second to finish.
  const auto shoot = [&](float from, Vec2 direction) {
    run.weapon().Emit<Ballistic>(run.weapon().ResOtherName(), Vec2{0, from},
                                 [&](Ballistic& shot) { shot.InitData(run.weapon(), direction, false); });
    run.Play(1);
  };
  // From above it meets the dummies at 9.5 and 8.5 and is spent before 7.5.
  shoot(11, {0, -1});
  const int64_t damage = run.weapon().damage();
  EXPECT_EQ(WeaponRun::Lost(upper), damage);
  EXPECT_EQ(WeaponRun::Lost(next), damage);
  EXPECT_EQ(WeaponRun::Lost(spared), 0) << "it passes through one enemy";
  // From below it meets the one at 7.5 first and may pass one more, at 8.5. The uppermost stays at
  // one hit.
  shoot(6.5f, kUp);
  EXPECT_EQ(WeaponRun::Lost(spared), damage);
  // This one starts too high to count, so the uppermost must still stand at one hit.
  shoot(13, {0, -1});
  EXPECT_EQ(WeaponRun::Lost(upper), damage) << "no shot flies beyond the weapon's range";
}

TEST(Drones, HoldTheirFireOnceTheyHavePassedTheWall) {
  // Long enough for the shots already in the air to end. If the drone went on firing, newer ones
  // would still be out after it.
  constexpr double kShotSeconds = 0.6;
  WeaponRun run(kDrones);
  run.weapon().ReadyIn(1e6);
  run.Dummy({0, 2});
  run.FireOnce();
  const auto& drone = *run.Out<DronesEffect>().at(0);
  ASSERT_TRUE(run.Until([&] { return drone.Position().y < 1; }, 5));
  EXPECT_FALSE(run.Out<Ballistic>().empty());
  run.Play(kShotSeconds);
  EXPECT_TRUE(run.Out<Ballistic>().empty());
}

TEST(Gears, RollAtACrateThatLiesThereAlone) {
  constexpr int32_t kCrate = 291900;
  WeaponRun run(kGears);
  InBattle<Drops>().DropItem(kCrate, {1.5f, 3.5f}, BattleDropType::AutoSpawn);
  // The crate has to be listed first, since a list that is still empty would end the wait below at
  // once.
  run.Play(0.2);
  EXPECT_TRUE(run.Until([] { return InBattle<Drops>().brokenItems.empty(); }, 30));
}

TEST(Gears, DoNotShowAMissInEveryFrameOnWhoDodgesTheirSlowing) {
  constexpr int32_t kMirage = 1020;
  WeaponRun run(kGears);
  run.weapon().ReadyIn(1e6);
  run.Take(Skill::GearEnemySpeedDown);
  run.Dummy({0, 4}, BattleRun::kDummyHp, kMirage);
  int most = 0;
  for (int i = 0; i < 50; ++i) {
    run.Play(0.1);
    // The count of texts in use is sampled every 0.1 s for 5 s. A miss shown in each frame would
    // pile up far beyond three.
    most = std::max(most, TheBattle().damageTextGenerate->UseCount);
  }
  EXPECT_LE(most, 3);
}

TEST(Gears, ATimeStopSparesItsHeroTakesLaterLengtheningAndEndsWithoutHim) {
  WeaponRun run(kGears);
  // A second weapon is needed to see the stop, because the gears themselves go on.
  const BaseWeapon& other = run.Equip(10600);
  run.Take(Skill::GearTimeStop);
  EXPECT_TRUE(other.IsTimeStop());
  EXPECT_FALSE(run.weapon().IsTimeStop());
  run.Take(Skill::GearTimeStopDurationUp);
  // The stop that was running when the lengthening came is over after 4.1 s. The next one lasts
  // longer, between 6.9 and 7.2 s.
  run.Play(4.1);
  EXPECT_FALSE(TheBattle().IsBattleTimeStop);

  ASSERT_TRUE(run.Until([] { return TheBattle().IsBattleTimeStop; }, 20));
  // The weapon is switched off in the middle of the stop, which must neither cut it short nor keep
  // it from ending.
  run.weapon().Disable = true;
  run.Play(6.9);
  EXPECT_TRUE(TheBattle().IsBattleTimeStop);
  run.Play(0.3);
  EXPECT_FALSE(TheBattle().IsBattleTimeStop);
}

TEST(Mechas, HeartsProtectTheWallUntilKillsSpendThemOnRepairs) {
  WeaponRun run(kMechas);
  MechaHearts& hearts = run.weapon<MechaWeapon>().hearts;
  Wall& wall = *TheBattle().wall;
  wall.SetWallMaxHp(1000);
  wall.Hp = 100;
  // The wall's own reduction is taken before there are hearts, so the sums below hold whatever it
  // is.
  const int32_t plain = wall.DmgDownAmount_Total();
  run.weapon<MechaWeapon>().WallDmgDowmValue = 2;
  run.weapon<MechaWeapon>()._NeedKillEnemyAmount = 10;
  for (int i = 0; i < 3; ++i) hearts.ShootMechaHeart();
  // One kill short of the ten needed: all three hearts are still there and give 3 * 2.
  for (int i = 0; i < 9; ++i) hearts.KillEnemyCount();
  EXPECT_EQ(wall.DmgDownAmount_Total(), plain + 6);
  hearts.KillEnemyCount();
  // The tenth kill spends the three hearts together. The wall rises from 100 to 250, which is 50
  // for each heart, and their protection goes with them.
  EXPECT_EQ(wall.Hp, 250);
  EXPECT_EQ(wall.DmgDownAmount_Total(), plain);
}

TEST(Mechas, EveryMissileArrives) {
  WeaponRun run(kMechas);
  run.Take(Skill::MechaStrongAtk);
  run.weapon().ReadyIn(1e6);
  // The target is just half a unit from where the missiles start, so one that turned too slowly
  // would circle it and still be out at the end.
  run.Dummy({0.5f, 4});
  run.weapon<MechaWeapon>().ShootMechaBullet({0, 4});
  run.Play(0.1);
  // Missiles must have been out for the count of 0 below to mean anything.
  EXPECT_GT(run.weapon().EntitiesOut(), 0u);
  run.Play(3);
  EXPECT_EQ(run.weapon().EntitiesOut(), 0u);
}

TEST(Mechas, DropMinesAtTheirFirstHitInFlightLandedAndCharging) {
  WeaponRun run(kMechas);
  run.Take(Skill::MechaPartFallDown);
  for (Vec2 at : {Vec2{-3, 2}, Vec2{3, 2}, Vec2{0, 4}}) run.Dummy(at);
  run.FireOnce();
  size_t dropped = 0, lying = 0;
  for (int frame = 0; frame < 300; ++frame, run.Frame()) {
    const size_t now = run.Out<MechaPart>().size();
    // A drop shows as a rise in the number of mines lying about. The comparison also keeps the
    // unsigned subtraction from wrapping around when mines have gone.
    dropped += now > lying ? now - lying : 0;
    lying = now;
  }
  EXPECT_EQ(dropped, 6u);
}

TEST(Mechas, TheirMinesWaitForEnemies) {
  constexpr int32_t kCrate = 291900;
  WeaponRun run(kMechas);
  run.weapon().ReadyIn(1e6);
  run.Take(Skill::MechaPartFallDown);
  InBattle<Drops>().DropItem(kCrate, {1.5f, 3.5f}, BattleDropType::AutoSpawn);
  run.Play(0.2);
  run.weapon().Emit<MechaPart>("Hero_MechaPart", Vec2{1.5f, 3.5f},
                               [&](auto& mine) { mine.InitPart(run.weapon<MechaWeapon>(), 10); });
  // The mine lies right on the crate for half a second and must not go off.
  run.Play(0.5);
  EXPECT_EQ(run.Out<MechaPart>().size(), 1u);
  Enemy& enemy = run.Dummy({-2, 3.5f});
  // The enemy is made at a distance and then put on the mine, so that the contact begins here. The
  // loss is the 10 given to InitPart.
  enemy.SetPosition({1.5f, 3.5f});
  run.Play(0.2);
  EXPECT_TRUE(run.Out<MechaPart>().empty());
  EXPECT_EQ(WeaponRun::Lost(enemy), 10);
}

TEST(Snake, AWaveHurtsEverybodyItReaches) {
  WeaponRun run(kSnake);
  run.weapon().ReadyIn(1e6);
  run.Take(Skill::MachineSnakeEnergyWave);
  std::vector<Enemy*> around;
  for (int i = 0; i < 24; ++i)
    around.push_back(&run.Dummy(Vec2{0, 6} + engine::Direction(float(i) * 15) * (i % 2 ? 0.8f : 1.2f)));
  run.weapon<MachineSnakeWeapon>().SpawnEnergyWave({0, 6});
  run.Play(1);
  EXPECT_TRUE(std::ranges::all_of(around, [](const Enemy* enemy) { return WeaponRun::Lost(*enemy) > 0; }));
}

TEST(Snake, ComesEvenIfSomebodyElseHasFelledItsTarget) {
  WeaponRun run(kSnake);
  run.Dummy({0, 5});
  // The target dies after the attack has begun but before the snake is seen. It must come all the
  // same, within 2 s and as a single node.
  ASSERT_TRUE(run.Until([&] { return run.weapon().IsAttacking(); }, 10));
  run.KillAll();
  EXPECT_TRUE(run.Until([&] { return run.Out<MachineSnakeNode>().size() == 1; }, 2));
}

TEST(Snake, StaysBeforeTheWallWhenNobodyIsNear) {
  WeaponRun run(kSnake);
  run.Dummy({0, 3});
  run.FireOnce();
  MachineSnakeNode& head = *run.weapon<MachineSnakeWeapon>().head_list.at(0);
  run.KillAll();
  // The worst case: a head close to the wall, facing straight down and with nobody to turn to. For
  // 6 s it may go at most half a unit below the enemies' lowest place.
  head.object().SetPosition({0, 2});
  head.Dir = {0, -1};
  for (int i = 0; i < 60; ++i) {
    run.Play(0.1);
    ASSERT_GT(head.Position().y, TheBattle().enemy_min_y - 0.5f);
  }
}

TEST(Snake, SegmentsFadeAndAFullOneSplitsOnce) {
  WeaponRun run(kSnake);
  auto& weapon = run.weapon<MachineSnakeWeapon>();
  weapon.weaponDmgParam = 1;
  weapon.MachineSnakeTailDmgFactor = 0.5f;
  run.Take(Skill::MachineSnakeDivision);
  // This is set after the card, so that no extra share from it blurs the numbers below.
  weapon.dmgParam = 0;
  run.Dummy({0, 7});
  run.FireOnce();
  MachineSnakeNode& head = *weapon.head_list.at(0);
  for (int i = 0; i < 3; ++i) weapon.SpawnNode(head);
  IntList damage;
  for (const auto& node : head.child_nodes) damage.push_back(node->damage);
  // Each segment does half of the one before it, and 12.5 is rounded up to 13.
  EXPECT_EQ(damage, (IntList{100, 50, 25, 13}));

  // Three more would make seven in one list. Instead there are two heads with three segments each.
  for (int i = 0; i < 3; ++i) weapon.SpawnNode(head);
  ASSERT_EQ(weapon.head_list.size(), 2u);
  EXPECT_EQ(head.child_nodes.size(), 3u);
  EXPECT_EQ(weapon.head_list[1]->child_nodes.size(), 3u);
  // Five more would make eight. The head stops at six, and being full again must not bring a third
  // one.
  for (int i = 0; i < 5; ++i) weapon.SpawnNode(head);
  EXPECT_EQ(weapon.head_list.size(), 2u);
  EXPECT_EQ(head.child_nodes.size(), 6u);
}

TEST(Snake, WakesWithWhatCardsHaveAddedMeanwhile) {
  WeaponRun run(kSnake);
  auto& weapon = run.weapon<MachineSnakeWeapon>();
  run.Dummy({0, 7});
  run.FireOnce();
  const MachineSnakeNode& head = *weapon.head_list.at(0);
  // A copy, because the head is the same object before and after. The second cast wakes the snake
  // that is already there and gives it the weapon's present damage.
  const int32_t before = head.damage;
  run.Take(Skill::MachineSnakeDmgUp);
  run.FireOnce();
  EXPECT_GT(head.damage, before);
  EXPECT_EQ(head.damage, weapon.damage());
}

TEST(Snake, BitesWhoeverStandsOnItWhenItWakesOrTurnsALightSleeper) {
  for (const bool light_sleeper : {false, true}) {
    WeaponRun run(kSnake);
    run.Dummy({0, 7});
    run.FireOnce();
    // The snake has to be asleep before anybody is put on it. The half second without loss below
    // shows that it is.
    run.Play(8);
    const MachineSnakeNode& head = *run.weapon<MachineSnakeWeapon>().head_list.at(0);
    const Enemy& on_it = run.Dummy(head.Position());
    run.Play(0.5);
    ASSERT_EQ(WeaponRun::Lost(on_it), 0);
    // Nobody moves in either case, so no new contact begins. The bite has to come from those who
    // already stand on the snake.
    if (light_sleeper)
      run.Take(Skill::MachineSnakeWhenCDHeadTailStillDmg);
    else
      run.FireOnce();
    run.Play(0.2);
    EXPECT_GT(WeaponRun::Lost(on_it), 0);
  }
}

TEST(Snake, ASpareMaskReachesTheFarthestEnemy) {
  WeaponRun run(kSnake);
  auto& weapon = run.weapon<MachineSnakeWeapon>();
  weapon.ReadyIn(1e6);
  run.Take(Skill::MachineSnakeHeadMask);
  run.Take(Skill::MachineSnakeSlowMask);
  const Enemy& enemy = run.Dummy({-3, 9.5f});
  // Twenty hits make a mask. With a maximum of 3, for example, that is 4 masks and 80 hits.
  const int32_t masks = weapon.SnakeHeadMaskMax + 1;  // the hero has no room for the last one
  for (int32_t hit = 0; hit < 20 * masks; ++hit) weapon.CountHit();
  // The weapon's own attack is far off, so the loss in the far corner can come only from the mask.
  run.Play(6);
  EXPECT_GT(WeaponRun::Lost(enemy), 0);
}

}  // namespace
