// The weapons of fire, ice, wind and earth: their numbers, and what must not outlive an enemy or a hero.
#include "battle/drops/drops.h"
#include "battle/level_events/base_level_event.h"
#include "battle/scene/revival.h"
#include "battle/scene/targets.h"
#include "battle/units/wall.h"
#include "battle/weapons/earth/meteor_weapon.h"
#include "battle/weapons/earth/slimer_effect.h"
#include "battle/weapons/earth/spike_trap_weapon.h"
#include "battle/weapons/fire/dragon_fire.h"
#include "battle/weapons/fire/dragon_fire_weapon.h"
#include "battle/weapons/fire/fire_dragon_bullets.h"
#include "battle/weapons/fire/fire_dragon_weapon.h"
#include "battle/weapons/ice/frost_claw_weapon.h"
#include "battle/weapons/ice/ice_cannon.h"
#include "battle/weapons/ice/ice_cannon_weapon.h"
#include "battle/weapons/ice/ice_penguin_weapon.h"
#include "battle/weapons/range.h"
#include "battle/weapons/wind/tornado_effect.h"
#include "battle/weapons/wind/tornado_weapon.h"
#include "battle/weapons/wind/wind_blade_bullet.h"
#include "battle/weapons/wind/wind_blade_weapon.h"
#include "battle/weapons/wind/witch_umbrella_weapon.h"
#include "engine/host/device.h"
#include "framework/art/spine_animation.h"
#include "framework/enumerations/constants.h"
#include "tables/constant_tables.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

constexpr int32_t kFireDragon = 501005, kDragonFire = 501006, kIceCannon = 501007, kPenguin = 501008;
constexpr int32_t kFrostClaw = 501009, kTornado = 501010, kWindBlade = 501011, kUmbrella = 501012;
constexpr int32_t kMeteor = 501013, kSlimes = 501014, kSpikeTrap = 501015;
constexpr int32_t kFrozen = 2452, kBurning = 2453;

TEST(FireDragon, AllFlamesFlyAtOneEnemy) {
  Range run(kFireDragon, {{0, 5}, {-2, 7}, {2, 7}});
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(3), ElementsAre(testing::Gt(0), 0, 0));
}

TEST(FireDragon, HeartsCarryWhatTheyStoredToTheNextBreathOnly) {
  Range run(kFireDragon, {{0, 5}});
  auto& weapon = run.weapon<FireDragonWeapon>();
  for (int32_t card : {12108, 12113, 12117}) run.Take(card);
  weapon.DragonGirlFireHeartExplodeMaxAddTimes = 0.5f;
  weapon.DragonGirlTakeFireHeartChance = 1;
  weapon.SpawnFireHeart({0, 5});
  run.Play(4);
  EXPECT_EQ(weapon.DragonGirlTakeFireHeartDmg, 50);

  run.Take(12112);
  weapon.DragonGirlCallDragonDmgFactor = 1;
  for (int32_t expected : {150, 100}) {
    ASSERT_TRUE(run.Until([&] { return !run.Out<CallDragonFire>().empty(); }, 20));
    EXPECT_EQ(run.Out<CallDragonFire>()[0]->damage, expected);
    weapon.SpawnFireHeart({0, 7});
    run.Play(1.3);
    EXPECT_TRUE(run.Out<FireHeart>().empty()) << "the breath sets it off";
  }
}

TEST(FireDragon, TheHeadLeavesWhenTheHeroineDies) {
  Range run(kFireDragon, {});
  run.Edit<DRConst>(int32_t(Const::TableDefine::ConstType::LockResurrectionTime)).Data = 0;
  run.Take(12112);
  const auto breathes = [&] { return !run.Out<CallDragonFire>().empty(); };
  const auto rises = [&] {
    return std::ranges::any_of(run.Out<Effect>(), [&](Effect* effect) {
      return effect->object().name.starts_with(run.weapon<FireDragonWeapon>().CallDragonRes);
    });
  };
  for (const std::function<bool()>& moment :
       {std::function<bool()>(breathes), std::function<bool()>(rises)}) {
    ASSERT_TRUE(run.Until(moment, 20));
    run.hero().OnDead(KillType::Default, nullptr);
    run.Play(5);
    for (const Effect* effect : run.Out<Effect>()) ADD_FAILURE() << effect->object().name;
    InBattle<Revival>().Resurrection(ResurrectionType::Equip, 100);
  }
}

TEST(FireDragon, TheBreathSweepsTheWallAndEveryCorner) {
  Range run(kFireDragon,
            {{-3.3f, 1.5f}, {-1, 1.5f}, {2, 1.5f}, {3.3f, 1.5f}, {3.3f, 4}, {-3.3f, 8.5f}, {3.3f, 8.5f}});
  run.Take(12112);
  EXPECT_THAT(run.LossesAfter(18), testing::Each(testing::Gt(0)));
}

TEST(FireDragon, ABurnSpreadsToWhoeverCanBurn) {
  constexpr int32_t kCrate = 291900;
  Range run(kFireDragon, {});
  InBattle<Drops>().DropItem(kCrate, {0, 6.3f}, BattleDropType::AutoSpawn);
  run.Play(0.2);
  Enemy& burning = run.Dummy({0, 5});
  const Enemy& other = run.Dummy({1.6f, 5});
  run.weapon<FireDragonWeapon>().DragonGirlExplodeFireBuffChance = 1;
  burning.AddBuffCustom(kBurning, &run.weapon());
  run.FireOnce();
  EXPECT_TRUE(run.Until([&] { return other.buff.Has(BuffType::Burn); }, 2));
}

TEST(DragonFire, HitsItsLineOnceAndEveryKillCallsLightning) {
  Range run(kDragonFire, {{0, 6}, {2, 3}});
  auto& weapon = run.weapon<DragonFireWeapon>();
  weapon.LightningChance = 1;
  weapon.LightningDmgRate = 2;
  for (float y : {2.5f, 3.2f}) run.Dummy({0, y}, 50);
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(1), ElementsAre(100, 400));

  weapon.Emit<DragonFireMeteor>("DragonFireMeteor", Vec2{0, 6},
                                [&](auto& ember) { ember.InitHandSword(weapon); });
  EXPECT_THAT(run.LossesAfter(1), ElementsAre(300, 400));
}

TEST(DragonFire, SendsFurtherStreamsAtAnyEnemy) {
  Range run(kDragonFire, {{0, 3}, {2.5f, 11}});
  run.weapon().EffectAmount = 2;
  run.FireOnce();
  run.Play(1.5);
  EXPECT_LT(run.LossesAfter(0)[0], 300) << "one went beyond its reach";
}

TEST(DragonFire, TheBurningExplodeAlsoWhenItKillsThem) {
  Range run(kDragonFire, {{1.1f, 4}});
  run.Take(11408);
  run.Dummy({0, 3.7f}, 50).AddBuffCustom(kBurning, &run.weapon());
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(0.5), ElementsAre(run.weapon().Share(0.6f)));
}

TEST(DragonFire, DeepBreathWidensTheStream) {
  constexpr int32_t kDeepBreath = 11403;
  Range run(kDragonFire, {{0, 3}, {0.75f, 6}});
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(1), ElementsAre(100, 0));
  run.Take(kDeepBreath);
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(1), ElementsAre(200, 100));
}

TEST(IceCannon, OnlyTheFirstHitIsHarderAndOnlyTheHerosFigureGoesOut) {
  Range run(kIceCannon, {{0, 6}, {2, 6}, {0, 3}});
  auto& weapon = run.weapon<IceCannonWeapon>();
  weapon.FirstHitDmgRate = 0.5f;
  const Vec2 home = run.hero().WPosition();
  const Object& figure = run.hero().object().FindBelow<SpineAnimation>()->object();
  const Vec2 size = figure.Scale();
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(0.75), UnorderedElementsAre(150, 100, 0));
  EXPECT_EQ(std::abs(figure.Position().x), weapon.data->MaxX);
  EXPECT_EQ(run.hero().WPosition(), home) << "a fence that rises now must not stand around the portal";
  weapon.Levelup();
  ASSERT_TRUE(run.Until([&] { return !weapon.IsAttacking(); }, 5));
  EXPECT_EQ(figure.Position(), home);
  EXPECT_EQ(figure.Scale(), size);
}

TEST(IceCannon, TheWallHoldsWalkersButNeitherFlyersNorTheNextLifeOfADeadOne) {
  Range run(kIceCannon, {{3, 6}});
  run.Take(10506);
  run.weapon<IceCannonWeapon>().IceWallDuration = 30;
  run.FireOnce();
  ASSERT_TRUE(run.Until([&] { return !run.Out<IceWallEffect>().empty(); }, 5));
  const float wall = run.Out<IceWallEffect>()[0]->WPosition().y;
  Enemy& walker = run.Spawn(kGrunt, {0, wall + 1});
  Enemy& flyer = run.Spawn(kFlyer, {-2, wall + 1});
  run.Play(4);
  EXPECT_GT(walker.WPosition().y, wall);
  EXPECT_LT(flyer.WPosition().y, wall - 0.5f);

  walker.Kill();
  run.Play(2);
  ASSERT_EQ(&run.Spawn(kGrunt, {0, 11}), &walker);
  run.Play(2);
  EXPECT_LT(walker.WPosition().y, 10.5f);
}

TEST(IceCannon, DoesNotHurtWhoHasLeaptOutOfItsBeam) {
  Range run(kIceCannon, {{0, 6}});
  run.FireOnce();
  ASSERT_TRUE(run.Until([&] { return run.LossesAfter(0)[0] > 0; }, 5));
  run.dummies[0]->Height = 10;
  const auto before = run.LossesAfter(0);
  EXPECT_EQ(run.LossesAfter(1), before);
}

TEST(IceCannon, AnIceWallPutsNobodyBehindTheHeroesWall) {
  constexpr int32_t kBoss = 2001;
  Range run(kIceCannon, {});
  const float line = TheBattle().enemy_min_y;
  run.Dummy({1, line + 0.6f}, BattleRun::kDummyHp, kBoss);
  const Enemy& beside = run.Dummy({-1, line});
  run.Take(10506);
  run.FireOnce();
  ASSERT_TRUE(run.Until([&] { return !run.Out<IceWallEffect>().empty(); }, 5));
  run.Play(0.5);
  EXPECT_GT(beside.WPosition().y, line - 0.05f);
}

TEST(IcePenguin, TakesTurnsButComesBackToTheLastEnemy) {
  Range run(kPenguin, {{-2, 4}, {2, 5}});
  run.weapon<IcePenguinWeapon>().FallGroundDmgParam = 0.505f;
  for (int i = 0; i < 2; ++i) {
    run.FireOnce();
    run.Play(1);
  }
  EXPECT_THAT(run.LossesAfter(0), ElementsAre(150, 150));
  run.dummies[0]->Kill();
  run.Frame();
  run.FireOnce();
  EXPECT_EQ(run.LossesAfter(1)[1], 300);
}

TEST(IcePenguin, TheMistHurtsWhomItCirclesInto) {
  Range run(kPenguin, {{0, 4}, {1.3f, 4.2f}});
  run.Take(10814);
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(0.5), ElementsAre(100, 0));
  EXPECT_THAT(run.LossesAfter(2), ElementsAre(100, 200));
}

TEST(IcePenguin, OneThatSpinsWhenTheCardIsTakenFiresIciclesAtTheirPace) {
  constexpr int32_t kPirouette = 10814, kIcicles = 10807;
  Range run(kPenguin, {{0, 4}});
  run.Take(kPirouette);
  run.FireOnce();
  run.Play(0.7);
  run.Take(kIcicles);
  EXPECT_THAT(run.LossesAfter(0.8), ElementsAre(100 + 40));
}

TEST(FrostClaw, TheCentreTakesItsExtraHitsAndTheFollowUpItsPlainDamage) {
  Range run(kFrostClaw, {{0, 4}, {0.9f, 4.3f}});
  auto& weapon = run.weapon<FrostClawWeapon>();
  weapon.EnemyExtraDmgCount = 2;
  weapon.FreezeEndDmgParam = 1.5f;
  weapon.IsTriggerFrostClaw = true;
  weapon._dmgInterval = 99;
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(1), ElementsAre(50 + 2 * 100 + 150, 150));
  EXPECT_EQ(run.LossesAfter(6)[1], 150 + 100);
}

TEST(Tornado, SpreadsTheBurnOfAnyOfItsVictimsAsHotAsItIs) {
  constexpr int32_t kFireBall = 10400;
  Range run(kTornado, {{0, 4}, {0.6f, 4.3f}});
  run.weapon<TornadoWeapon>().FireBuffDiffProb = 1;
  BaseWeapon& fire = run.Equip(kFireBall);
  fire.stopEmitter = true;
  run.dummies[0]->AddBuffCustom(kBurning, &fire);
  run.FireOnce();
  run.Play(0.9);
  const BuffData* caught = run.dummies[1]->buff.GetCacheBuff(BuffType::Burn);
  ASSERT_TRUE(caught);
  EXPECT_EQ(caught->parentWeapon.Get(), &fire);
  EXPECT_EQ(caught->DamageSourceValue, float(fire.origin_damage()));
}

TEST(Tornado, StrikesAsOftenAtEverySpeedAndFrameRate) {
  const auto loss = [](float speed, int32_t rate) {
    Range run(kTornado, {{0, 4}});
    App::State<engine::Device>().frame_rate = rate;
    run.weapon()._duration = 20;  // so that a rest lost at each strike costs one of them
    run.FireOnce();
    TheBattle().ChangeFightTimeSpeed(speed);
    return run.LossesAfter(25);
  };
  const auto usual = loss(1, 60);
  EXPECT_EQ(loss(2, 60), usual);
  EXPECT_EQ(loss(1, 45), usual);
}

TEST(Tornado, RisesOnTheFieldWhenItsTargetHasFallen) {
  Range run(kTornado, {{0, 4}});
  run.FireOnce();
  run.KillAll();
  ASSERT_TRUE(run.Until([&] { return !run.Out<TornadoEffect>().empty(); }, 2));
  EXPECT_GT(run.Out<TornadoEffect>()[0]->Position().y, 2);
}

TEST(WindBlade, ReachesTheFarthestOfTheRandomEnemiesAtWhichItIsThrown) {
  Range run(kWindBlade, {{0, 4}, {3, 12.3f}});
  run.weapon()._amount = 8;
  run.FireOnce();
  EXPECT_GT(run.LossesAfter(5)[1], 0);
}

TEST(WindBlade, OpensAVacuumAtEveryHitButATornadoOnlyAtTheFirst) {
  Range run(kWindBlade, {{0, 3}, {0, 4}, {0, 5}, {0, 7}});
  auto& weapon = run.weapon<WindBladeWeapon>();
  for (int32_t card : {11510, 11512}) run.Take(card);
  weapon._amount = 1;
  weapon._passthrough = 3;
  run.FireOnce();
  ASSERT_TRUE(run.Until([&] { return run.Out<WindBladeVacuum>().size() == 3; }, 3));
  EXPECT_EQ(run.Out<WindBladeTornado>().size(), 1u);
  EXPECT_EQ(run.LossesAfter(1)[3], 0);
}

TEST(WitchUmbrella, HitsFrozenEnemiesHarderAndClosesItsCastWithoutALeadTime) {
  Range run(kUmbrella, {{0, 2.5f}, {0, 5}});
  auto& weapon = run.weapon<WitchUmbrellaWeapon>();
  weapon.cool_hurt_deep_rate = 0.505f;
  weapon.AttackAnimAhead = 0;
  run.FireOnce();
  run.Play(0.8);
  run.dummies[0]->AddBuffCustom(kFrozen, &weapon);
  EXPECT_THAT(run.LossesAfter(2), ElementsAre(151, 100));
  EXPECT_FALSE(weapon.IsAttacking());
}

TEST(WitchUmbrella, ExplodesAroundItsFirstVictim) {
  Range run(kUmbrella, {{0, 4}, {1.3f, 4}});
  run.Take(Const::SkillType::WitchUmbrellaExplode);
  run.weapon().dmgParam = 0;
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(4), ElementsAre(200, 100));
}

TEST(WitchUmbrella, ThoseBesideHerFlyOnceSheIsRevived) {
  Range run(kUmbrella, {{0, 5}});
  run.Edit<DRConst>(int32_t(Const::TableDefine::ConstType::LockResurrectionTime)).Data = 0;
  run.weapon().EffectAmount = 2;
  run.FireOnce();
  run.Play(0.5);
  run.hero().OnDead(KillType::Default, nullptr);
  EXPECT_THAT(run.LossesAfter(5), ElementsAre(0));
  InBattle<Revival>().Resurrection(ResurrectionType::Equip, 100);
  EXPECT_THAT(run.LossesAfter(8), ElementsAre(3 * 100));
}

TEST(WitchUmbrella, TheGuardIsNotKeptFromTheWallByACrate) {
  constexpr int32_t kCrate = 291900;
  constexpr int kRounds = 10;
  Range run(kUmbrella, {{2, 2}});
  InBattle<Drops>().DropItem(kCrate, {-1.5f, 5}, BattleDropType::AutoSpawn);
  run.Take(Const::SkillType::WitchUmbrellaBake);
  const float round = run.weapon<WitchUmbrellaWeapon>().bake_umbrella_cooldown + 2 * 0.1f;
  EXPECT_THAT(run.LossesAfter(kRounds * round - 1), ElementsAre(2 * 100 * kRounds));
}

TEST(Meteor, HitsTheCentreHarderAndAnswersAWoundedWallOnce) {
  Range run(kMeteor, {{0, 4}, {1.1f, 4.2f}, {3, 4.2f}});
  auto& weapon = run.weapon<MeteorWeapon>();
  weapon.centerDmgUp = 0.5f;
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(1), ElementsAre(150, 100, 0));

  run.dummies[0]->Kill();
  run.dummies[1]->Kill();
  run.Frame();
  weapon.WallLoseHpRate = 0.1f;
  TheBattle().wall->ActorLossHp = TheBattle().wall->_maxHp / 4;
  EXPECT_EQ(run.LossesAfter(2)[2], 150);
}

TEST(Slimes, SpecialEffectsAddSlimesAndDropsOnceHoweverOftenTheyAreRefreshed) {
  Range run(kSlimes, {{0, 5}});
  const float cooldown = run.weapon().cooldown();
  const size_t slimes = size_t(run.weapon().Amount()) + 2;
  for (int32_t card : {13603, 13604, 13605}) run.Take(card);
  run.weapon().RefreshSpecialEffects();
  EXPECT_FLOAT_EQ(run.weapon().cooldown(), cooldown * 0.75f);
  run.FireOnce();
  EXPECT_EQ(run.Out<SlimerEffect>().size(), slimes);
  EXPECT_TRUE(run.Until([&] { return run.Out<SlimerThrow>().size() == 5 * slimes; }, 5));
}

TEST(SpikeTrap, ComesUpWhereTheEnemyStoodSoThatARunnerGetsAway) {
  Range run(kSpikeTrap, {{0, 7}, {0.3f, 7.2f}});
  run.dummies[0]->_speed = 3;
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(2), ElementsAre(0, 100));
}

TEST(SpikeTrap, FlingsAllButBossesAndAFlightEndsWithTheEnemysLife) {
  Range run(kSpikeTrap, {{0, 4}, {0.5f, 5}});
  Enemy& flung = *run.dummies[0];
  Enemy& boss = *run.dummies[1];
  boss.actorType = ActorType::EnemyEliteEx;
  boss.ChangeRigidbodyMass(1000);
  run.weapon<SpikeTrapWeapon>().RepelDistance = 2;
  run.FireOnce();
  ASSERT_TRUE(run.Until([&] { return flung.WPosition().y > 4.3f; }, 3));
  EXPECT_THAT(run.LossesAfter(0), ElementsAre(100, 100));
  EXPECT_NEAR(boss.WPosition().y, 5, 0.1f);

  flung.ImmediatelyDead();
  ASSERT_EQ(&run.Dummy({-3, 9}), &flung);
  run.Play(1);
  EXPECT_EQ(flung.WPosition(), Vec2(-3, 9));
  EXPECT_EQ(flung.object().Angle(), 0);
}

// What stands before the wall to be shot open is no enemy.
TEST(LevelEvent, StaysWhereItIsUnderTrapsAndWhirlwinds) {
  constexpr Vec2 kPlace{1, 4};
  for (const int32_t role : {kWindBlade, kSpikeTrap}) {
    WeaponRun run(role);
    run.TakeAllCards();
    const BaseLevelEvent& tower = run.Tower(kPlace);
    run.Fight(15, 6, 1500);
    EXPECT_EQ(tower.object().Position(), kPlace) << role;
  }
}

}  // namespace
