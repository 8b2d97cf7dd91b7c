// The fire bird, fire ball, ice dragon and thunder strike, and through them the projectile bases.
#include "battle/choices/choose_skill_mgr.h"
#include "battle/projectiles/damage_custom.h"
#include "battle/weapons/fire/fire_ball.h"
#include "battle/weapons/fire/fire_ball_weapon.h"
#include "battle/weapons/fire/fire_bird_weapon.h"
#include "battle/weapons/ice/ice_dragon_bullets.h"
#include "battle/weapons/ice/ice_dragon_weapon.h"
#include "battle/weapons/lightning/thunder_strike_weapon.h"
#include "battle/weapons/machinery/mecha_body.h"
#include "battle/weapons/range.h"
#include "framework/enumerations/battle.h"
#include "util/text.h"

using testing::ElementsAre;
using testing::FloatNear;
using testing::HasSubstr;
using testing::UnorderedElementsAre;

namespace {

// Role numbers, one for each hero whose weapon is tried. kFireBird, kIceDragon and kThunderStrike
// are used below in the same way but come from an included header.
constexpr int32_t kFireBall = 501004, kMechas = 501042;
// Buff numbers. kBurning is put on in the weapon's name and kOtherBurn without a source, so that a
// test can tell the weapon's own burn from a foreign one.
constexpr int32_t kFrozen = 2452, kBurning = 2453, kOtherBurn = 2451;

// The lane is as wide as the bird: two dummies standing 0.4 to either side of x = 2 are hurt,
// while the one at x = -1 loses nothing.
TEST(FireBird, HitsAllInItsLaneAndFrozenOnesHarder) {
  Range run(kFireBird, {{2, 3}, {1.6f, 5}, {2.4f, 5}, {-1, 5}});
  run.weapon<FireBirdWeapon>().cool_hurt_deep_rate = 0.5f;
  run.FireOnce();
  // The buff is put on after FireOnce has returned, so the bonus must be worked out later than
  // that, not stored at launch. With the rate at 0.5 the frozen dummy loses 100 * (1 + 0.5) = 150.
  run.dummies[0]->AddBuffCustom(kFrozen, &run.weapon());
  EXPECT_THAT(run.LossesAfter(1), ElementsAre(150, 100, 100, 0));
}

TEST(FireBird, DropsOilAtEvenDistancesThatBurnsFourTimesASecond) {
  Range run(kFireBird, {{0, 3}});
  auto& weapon = run.weapon<FireBirdWeapon>();
  run.Take(10608);
  // These values follow Take, so that they hold for the shot whatever the card has set.
  weapon.fire_oil_distance = 2;
  // Without a random range the patches lie at exact heights, which the matcher below compares for
  // equality.
  weapon.fire_oil_random_range = {};
  weapon.eff_oil_time = 1;
  // A duration of 7 / speed makes the flight 7 units long, however fast the bird is.
  weapon._duration = 7 / weapon.speed();
  run.FireOnce();
  run.Play(1.2);
  FloatList heights;
  for (const Patch* oil : run.Out<Patch>()) heights.push_back(oil->Position().y);
  EXPECT_THAT(heights, UnorderedElementsAre(3, 5, 7));
  // The 100 is the bird's own hit. The rest is sixteen equal burns, each as large as Part makes it
  // from the oil's factor and rate.
  EXPECT_THAT(run.LossesAfter(5),
              ElementsAre(100 + 16 * weapon.Part(weapon.oil_dmg_factor, weapon.oil_dmg_rate)));
}

TEST(Projectiles, PassThroughSoManyEnemiesButNotABulletproofOne) {
  for (bool bulletproof : {false, true}) {
    Range run(kIceDragon, {{0, 3}, {0, 4.5f}, {0, 6}, {0, 7.5f}});
    // The value is not the number of victims: with 1 the dragon still hurts three of the four
    // dummies in the column and leaves out the last.
    run.weapon().EffectpassthroughAmout = 1;
    // The bulletproof dummy is hurt like the others but ends the flight, so the third one goes
    // from 100 to 0.
    run.dummies[1]->shellproof = bulletproof;
    run.FireOnce();
    EXPECT_THAT(run.LossesAfter(1.5), ElementsAre(100, 100, bulletproof ? 0 : 100, 0));
  }
}

// Whether something that has faded in is faint once more, until it is gone.
template <class T>
bool Blinks(int32_t role) {
  WeaponRun run(role);
  run.Dummy({0, 5});
  EXPECT_TRUE(run.Until([] { return !WeaponRun::Out<T>().empty(); }, 5));
  // The fading in has to be over first, or its low alpha would already count as a blink.
  run.Play(0.3);
  const auto faint = [](const T* one) { return one->object().alpha < 1; };
  // any_of is false for an empty list, so a thing that vanishes without fading does not count.
  return run.Until([&] { return std::ranges::any_of(WeaponRun::Out<T>(), faint); }, 1.5);
}

TEST(Projectiles, StayInSightWhenTheyAreThrownOrChangeTheirFigure) {
  EXPECT_FALSE(Blinks<FireBall>(kFireBall));
  EXPECT_FALSE(Blinks<MechaBody>(kMechas));
}

TEST(Projectiles, MissAnEnemyOnAnotherMoveLayer) {
  Range run(kIceDragon, {{0, 3}, {0, 5}});
  // The layer is read from the weapon's table row, so the row is edited before the shot. The dummy
  // in the air stands in the way, yet the dragon passes it unspent and hurts the one behind.
  run.Edit<DRWeapon>(run.weapon().ID()).AttackType = Const::TableDefine::MoveLayer::Floor;
  run.dummies[0]->moveLayer = Const::TableDefine::MoveLayer::InAir;
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(1), ElementsAre(0, 100));
}

TEST(Projectiles, AnAreaSparesAVictimUntilItsIntervalHasPassed) {
  Range run(kFireBird, {{0, 5}});
  Ref<Patch> area;
  run.weapon().Emit<Patch>("FireBirdOil", Vec2{0, 5}, [&](Patch& patch) {
    patch.IntervalDmgTime = 1000;
    patch.enemiesDmgTime = true;
    patch.Lay(run.weapon(), 10, 5);
    area = patch;
  });
  run.Play(0.1);
  // Eleven casts, 0.1 s apart, fall on the same dummy. It loses 30 in all, so casts within its
  // interval must leave it unhurt.
  for (int cast = 0; cast <= 10; ++cast) {
    area->CastDamage();
    run.Play(0.1);
  }
  EXPECT_THAT(run.LossesAfter(0), ElementsAre(30));
}

TEST(IceDragon, FansOutAroundItsTarget) {
  Range run(kIceDragon, {{0, 7.5f}});
  // The count is of extra dragons: 3 gives four. They open in steps of 7 degrees to alternating
  // sides, 90, 83, 97 and 76, and the matcher also checks that order.
  run.weapon<IceDragonWeapon>().eff_bullect_count = 3;
  run.FireOnce();
  FloatList angles;
  for (const IceDragonBullet* dragon : run.Out<IceDragonBullet>())
    angles.push_back(engine::AngleOf(dragon->Dir));
  EXPECT_THAT(angles,
              ElementsAre(FloatNear(90, 0.1), FloatNear(83, 0.1), FloatNear(97, 0.1), FloatNear(76, 0.1)));
}

TEST(IceDragon, SplitsAndSetsOffItsNovaAtTheFirstHitOnly) {
  Range run(kIceDragon, {{0, 3}, {0, 7}});
  auto& weapon = run.weapon<IceDragonWeapon>();
  // The nova adds 25 to the first hit, hence 125 for the near dummy and a plain 100 for the far
  // one.
  weapon.ice_nova_dmg = 25;
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(2), ElementsAre(125, 100));

  weapon.divisionAmount = 4;
  run.FireOnce();
  // Shards do not last, so they are counted in the first frame that shows one, which means that
  // all four must appear together.
  ASSERT_TRUE(run.Until([&] { return !run.Out<IceDragonDivisionBullet>().empty(); }, 1));
  EXPECT_EQ(run.Out<IceDragonDivisionBullet>().size(), 4u);
  for (const auto* shard : run.Out<IceDragonDivisionBullet>())
    EXPECT_LT(shard->damage, run.hero().Atk() / 2) << "also without the card, by a gem";
  // Losses are totals since the start of the test, so the two shots make 2 * 125. A shard that
  // struck the near dummy would raise the sum.
  EXPECT_EQ(run.LossesAfter(2).front(), 2 * 125) << "shards spare the enemy that split them";
}

// Other shots prefer a boss at the wall, but the shards would fly right through him.
TEST(IceDragon, ThatHasHitABossAtTheWallSplitsTowardsOthers) {
  Range run(kIceDragon, {{2.5f, 4}});
  run.weapon().ReadyIn(1e6);
  // Dummy does not enter the boss in run.dummies, so the losses below list just the enemy at the
  // side. All four shards must reach it, at 35 apiece.
  run.Dummy({0, 1.4f}, run.kDummyHp, 2001);
  run.weapon<IceDragonWeapon>().divisionAmount = 4;
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(2), ElementsAre(4 * 35));
}

TEST(IceDragon, ThatHasGrownIsNoHarderOnTheStunnedAndFliesOn) {
  constexpr int32_t kStun = 2455, kExplosion = 50;
  Range run(kIceDragon, {{0, 4}});
  auto& weapon = run.weapon<IceDragonWeapon>();
  weapon.enable_UpgradeDragon = true;
  // If the rate of 1 counted for the grown dragon, the stunned dummy would lose more than the hit
  // of 100 and the explosion of 50.
  weapon.palsy_dmg_rate = 1;
  run.dummies[0]->AddBuffCustom(kStun, &weapon);
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(2), ElementsAre(100 + kExplosion));

  weapon.enable_bullet_return = true;
  run.FireOnce();
  // With its target dead the dragon must keep a positive Dir.y until it is gone, although
  // returning is switched on.
  run.dummies[0]->Kill();
  EXPECT_TRUE(run.Until([&] { return !run.Out<IceDragonUpgradeBullet>().empty(); }, 1));
  while (!run.Out<IceDragonUpgradeBullet>().empty()) {
    ASSERT_GT(run.Out<IceDragonUpgradeBullet>()[0]->Dir.y, 0);
    run.Frame();
  }
}

TEST(IceDragon, TurnsBackOnceAndTheGrownOneBurstsIntoThree) {
  Range run(kIceDragon, {{0, 7.5f}});
  run.Take(10917);
  run.FireOnce();
  // The same dummy is hit on the way out and on the way back, 2 * 100, and afterwards nothing may
  // be left flying.
  EXPECT_THAT(run.LossesAfter(5), ElementsAre(200));
  EXPECT_EQ(run.weapon().EntitiesOut(), 0u);

  run.Take(10913);
  run.FireOnce();
  ASSERT_TRUE(run.Until([&] { return !run.Out<IceDragonBullet>().empty(); }, 2));
  EXPECT_EQ(run.Out<IceDragonBullet>().size(), 3u);
  EXPECT_TRUE(run.Out<IceDragonUpgradeBullet>().empty());
}

TEST(FireBall, ExplodesAtItsFirstHitAndTheGreatOneAtEvery) {
  for (bool great : {false, true}) {
    // The dummies stand 2.5 apart, out of reach of each other's explosions. So 125 on the second
    // one can come only from a blast of its own, 100 + 0.25 * 100.
    Range run(kFireBall, {{0, 5}, {0, 7.5f}});
    auto& weapon = run.weapon<FireBallWeapon>();
    weapon._amount = 1;
    weapon.rotate_dis = 0;
    weapon.EffectpassthroughAmout = 1;
    weapon.fireBallExplodeDmgFactor = 0.25f;
    weapon.enable_yan_bao_shu = great;
    run.FireOnce();
    EXPECT_THAT(run.LossesAfter(1.5), ElementsAre(125, great ? 125 : 100));
  }
}

TEST(FireBall, OnlyABurningEnemyExplodesWhenItDies) {
  Range run(kFireBall, {{0, 5}, {0.8f, 5}, {-0.8f, 5}});
  run.Take(10412);
  // This one dies without a burn, and its neighbour must lose nothing.
  run.dummies[1]->Kill();
  EXPECT_EQ(run.LossesAfter(0.1).front(), 0);
  run.dummies[2]->AddBuffCustom(kBurning, &run.weapon());
  // Two burns on one enemy must still give one explosion: the neighbour loses exactly one
  // ExplodeDmg.
  run.dummies[2]->AddBuffCustom(kOtherBurn, nullptr);  // of somebody else
  run.dummies[2]->Kill();
  run.Play(0.1);
  EXPECT_EQ(run.Lost(*run.dummies[0]), run.weapon().ExplodeDmg());
  // The card's text quotes the same number as a percentage, so text and damage have to change
  // together.
  EXPECT_THAT(Utils::Text::GetLanguageText("Skill_10412_Desc"),
              HasSubstr(std::to_string(run.weapon().ExplodeDmg()) + "% attack"));
}

TEST(ThunderStrike, StunsItsTargetAndSplashesAtMostFourOthers) {
  Range run(kThunderStrike,
            {{0, 4}, {-0.9f, 4.1f}, {0.9f, 4.1f}, {-0.45f, 4.9f}, {0.45f, 4.9f}, {0, 5.8f}, {3, 9}});
  auto& weapon = run.weapon<ThunderStrikeWeapon>();
  // Five dummies stand within 2 of the target. The one at 1.8 is the farthest of them and is left
  // out by the limit of four, while the last dummy is out of reach anyway.
  weapon.area_range = 2;
  weapon.area_dmg_factor = 0.25f;
  weapon.ThunderStrikeSputterTimesUp = true;
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(0.3), ElementsAre(100, 50, 50, 50, 50, 0, 0));
  EXPECT_TRUE(run.dummies[0]->buff.IsVertigoBuff());
  EXPECT_FALSE(run.dummies[1]->buff.IsVertigoBuff());
}

TEST(ThunderStrike, AKillCallsAnotherBoltAndShortensTheCooldown) {
  Range run(kThunderStrike, {{0, 4}, {0, 5.8f}});
  auto& weapon = run.weapon<ThunderStrikeWeapon>();
  run.Take(12912);
  weapon.GemThunderStrikeKillEnemyCDTime = 0.1f;
  // One hit point makes sure that the first bolt kills. The second dummy's loss must then equal
  // the extra bolt's share alone.
  run.dummies[0]->Hp = 1;
  run.FireOnce();
  EXPECT_EQ(run.LossesAfter(0.6).back(), weapon.Part(weapon.EnemyDieStrikeDmgFactor));
  EXPECT_FLOAT_EQ(weapon.tempCooldownRate, 0.1f);
}

}  // namespace
