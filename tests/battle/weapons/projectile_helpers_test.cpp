// The pieces that several kinds of projectiles share.
#include "battle/enemy_skills/enemy_trap.h"
#include "battle/projectiles/ballistic.h"
#include "battle/projectiles/dart.h"
#include "battle/projectiles/motion.h"
#include "battle/projectiles/phases.h"
#include "battle/projectiles/reserve.h"
#include "battle/projectiles/tethers.h"
#include "battle/scene/battle_cheats.h"
#include "battle/units/wall.h"
#include "battle/weapons/aim.h"
#include "battle/weapons/range.h"
#include "battle/weapons/weapon_run.h"
#include "engine/assets/resources.h"
#include "engine/render/animated.h"

namespace {

class ProjectileHelpers : public testing::Test {
 protected:
  // The weapon's own fire is stopped, so what flies in these tests is what they emit. run has been
  // built before this body, though it is declared further down.
  ProjectileHelpers() { run.weapon().stopEmitter = true; }

  // An entity from a template that is written on the spot.
  template <class T>
  T& Make(const std::string& text, Vec2 at) {
    // Each call writes under a new name, so a second template in the same test does not replace
    // the first.
    const std::string name = "Trial" + std::to_string(++made_);
    App::State<engine::Resources>().Write("Entity/WeaponEffect/" + name, text);
    Ref<T> made;
    // The callback hands out the entity, and a frame is played before it is used. Positions in the
    // tests are therefore those after one frame.
    run.weapon().Emit<T>(name, at, [&](T& entity) { made = entity; });
    run.Frame();
    return *made;
  }

  WeaponRun run{kFireBird};

 private:
  int made_ = 0;
};

TEST(Ticker, StrikesAsOftenWithinATimeAtEachFrameRate) {
  for (const int rate : {45, 60, 90, 120}) {
    Ticker pulse{0.3f};
    int strikes = 0;
    // rate * 6 / 5 is 1.2 s in whole frames at each of these rates: 54, 72, 108 and 144. At 45 a
    // second the 0.3 s are 13.5 frames, so a strike cannot fall on its exact time.
    for (int frame = 0; frame < rate * 6 / 5; ++frame) strikes += pulse.Tick(1 / float(rate));
    EXPECT_EQ(strikes, 4) << rate;
  }
}

TEST_F(ProjectileHelpers, AReserveGetsItsEntitiesBackWhateverEndsThem) {
  Enemy& dummy = run.Dummy({0, 5});
  Reserve<Dart> reserve;
  reserve.Fill(run.weapon(), "FireSpark", 2);
  run.Frame();
  // The second round shows that entities which have come back can be launched again and do full
  // damage.
  for (int round = 1; round <= 2; ++round) {
    reserve.Take({0, 3})->Launch(run.weapon(), kUp);
    reserve.Take({3, 3})->Launch(run.weapon(), kUp);
    // Both are out, and an exhausted reserve answers with null. It does not make a third.
    EXPECT_EQ(reserve.Take({}), nullptr);
    run.Play(0.7);
    EXPECT_EQ(reserve.Free(), 1u) << "one has hit";
    // The other dart has hit nobody. The heroine's death must bring it back as well.
    run.hero().OnDeadEvent.Raise();
    EXPECT_EQ(reserve.Free(), 2u);
    EXPECT_EQ(run.Lost(dummy), round * run.weapon().damage());
  }
}

TEST_F(ProjectileHelpers, ARelayPassesEntriesOnAtMostOncePerInterval) {
  Enemy& first = run.Dummy({0, 4});
  Enemy& second = run.Dummy({0, 5});
  Enemy& third = run.Dummy({0, 9});
  Dart& dart = Make<Dart>(R"(+Dart
  - Edge layer=Weapon +Body +CircleCollider radius=0.2 isTrigger=true +SubCollisionEvent TriggerIntervalTime=0.5)",
                          {0, 2});
  // The dart itself passes through everybody, so whoever goes unhurt was held back by the relay.
  // The second dummy comes one unit after the first, within the 0.5 s, and the third well after
  // them.
  dart.Launch(run.weapon(), kUp, {.hits = Pierce::All()});
  run.Play(1.5);
  EXPECT_EQ(run.Lost(first), run.weapon().damage());
  EXPECT_EQ(run.Lost(second), 0);
  EXPECT_EQ(run.Lost(third), run.weapon().damage());
}

TEST_F(ProjectileHelpers, BallisticsEndByDistanceAndSpiralOutwards) {
  run.Edit<DRWeapon>(run.weapon().ID()).AttackRange = WeaponRun::kReach;  // beyond it they end at once
  Ballistic& straight = Make<Ballistic>("<Dart +Ballistic", {0, 2});
  straight.InitData(run.weapon(), kUp, false);
  // A distance as large as the speed is one second of flight: still out after 0.9 s and gone after
  // 1.1 s.
  straight.SetDestoryByDis(straight.speed());
  run.Play(0.9);
  EXPECT_EQ(Ballistic::BallisticTotalCount(), 1);
  EXPECT_NEAR(straight.Position().y, 2 + 0.9f * straight.speed(), 0.01);
  run.Play(0.2);
  EXPECT_EQ(Ballistic::BallisticTotalCount(), 0);

  BallisticByTf& spiral = Make<BallisticByTf>("<Dart +BallisticByTf", {0, 6});
  spiral.InitBallisticData(run.weapon(), kUp, false);
  spiral.SetMotionCurveType(0.5f, true);
  spiral._speed = 2 * engine::kPi;
  run.Play(1);
  // The spot is 0.5 * 2 * pi = pi to the right of the start, after one second at that speed.
  EXPECT_NEAR((spiral.Position() - Vec2{engine::kPi, 6}).Length(), 0, 0.01);
}

TEST_F(ProjectileHelpers, ATrapHurtsTheWallOnceAPulseUntilItsTimeIsUp) {
  // With this cheat on, the wall might lose nothing at all.
  InBattle<BattleCheats>().GM_God = false;
  Wall& wall = *TheBattle().wall;
  Enemy& layer = run.Dummy({0, 12}, 1000, 1003);
  run.Frame();
  EnemyTrap& trap =
      Make<EnemyTrap>("+EnemyTrap DestoryTime=1.1 DmgInerval=0.25 DmgRatio=0.5", wall.WPosition());
  // The trap's source is taken from the weapon of a living enemy, which is why one is made first,
  // high above the field.
  SkillSource source = SkillSource::Of(*layer.object().FindBelow<BaseWeapon>());
  source.damage = 3;
  source.Start(trap, trap.Position());
  trap.InitTrap();
  run.Play(2);
  // Pulses at 0.25, 0.5, 0.75 and 1 s fit into the 1.1 s, and each does 3 * 0.5 = 1.5, rounded to
  // 2. The 2 s played are longer than the trap's life.
  EXPECT_EQ(wall.MaxHp() - wall.Hp, 4 * 2);
}

TEST_F(ProjectileHelpers, ShapesRaysAndTethersFindTheirVictims) {
  Enemy& near = run.Dummy({0, 4});
  Enemy& far = run.Dummy({0, 7});
  const uint32_t mask = run.weapon().TargetMask();
  Dart& wedge = Make<Dart>("<Shape +Dart", {0, 2});
  wedge.SetScale(3);
  wedge.TurnTo(kUp);
  EXPECT_THAT(Hits::Touching(*wedge.GetCollider2D(), mask), testing::ElementsAre(&near));
  // The ray runs downwards, and the hits come in its order: the upper dummy first.
  EXPECT_THAT(Hits::Along({0, 9}, {0, 2}, mask), testing::ElementsAre(&far, &near));
  EXPECT_THAT(Hits::InBox({{0, 7}, {1, 1}}, mask), testing::ElementsAre(&far));

  Tethers tethers;
  int attached = 0;
  const auto refill = [&](IAtkable& found) {
    // There is room for two, but the search returns the same enemy again and again. It must be
    // tied once, and the refill must still come to an end.
    tethers.Refill(2, [&] { return &found; }, [&](auto&) { ++attached; });
  };
  refill(near);
  EXPECT_EQ(attached, 1);
  // A dead enemy loses its tether at the next refill, which frees the place for the other one.
  near.Kill();
  refill(far);
  EXPECT_EQ(attached, 2);
  EXPECT_FALSE(tethers.Holds(&near));
  // Leaping is enough to lose the tether, without a refill, and the refill below must not tie it
  // again.
  far.Height = 9;  // it leaps
  EXPECT_EQ(tethers.First(), nullptr);
  refill(far);
  EXPECT_FALSE(tethers.Holds(&far));
}

TEST_F(ProjectileHelpers, MissilesAndTornadoesArrive) {
  Object& flyer = Object::New("Flyer");
  // The target is one unit away and the flight has a speed of 12, so steering alone could carry it
  // round and round.
  Homing homing{.Target = {0, 1}, .rotSpeed = 100, .forcedirtime = 0.5f};
  EXPECT_TRUE(run.Until([&] { return homing.Fly(flyer, 12, 0, Now().step); }, 3)) << "it must not circle";

  run.Dummy({-2, 6});
  run.Dummy({2, 6});
  run.Frame();
  CrowdWalk walk;
  walk.Restart(flyer.Position(), Const::TableDefine::MoveLayer::FloorAndInAir);
  // The walk goes on from where the missile arrived. The middle between the two dummies is (0, 6),
  // and once there the flyer must stay and not overshoot.
  for (int step = 0; step < 10; ++step) walk.Step(flyer, 1, false);
  EXPECT_NEAR((flyer.Position() - Vec2{0, 6}).Length(), 0, 0.01);
}

TEST_F(ProjectileHelpers, PhasesFitIntoTheirTime) {
  Dart& dart = Make<Dart>("<Dart +Dart", {0, 2});
  engine::Animated* figure = dart.SpineAnim();
  const Task<> playing = Phases::Play(LifeOf(dart), figure, {"flap", "spin", "strike"}, 1);
  StringList seen;
  // Looks at 0.1, 0.5 and 0.9 s fall into the beginning, middle and end of the one second that the
  // three animations share.
  for (double wait : {0.1, 0.4, 0.4}) {
    run.Play(wait);
    seen.push_back(figure->animation);
  }
  EXPECT_THAT(seen, testing::ElementsAre("flap", "spin", "strike"));
  run.Play(0.15);
  EXPECT_TRUE(playing.Done());
}

TEST(Quarry, IsSoughtBelowItsLeap) {
  constexpr int32_t kSpikeTrap = 501015, kDolls = 501039;
  constexpr float kLeap = 6;
  for (const int32_t role : {kSpikeTrap, kDolls}) {
    Range run(role, {{0, 5}, {0.3f, 5.1f}});
    Enemy& hare = *run.dummies[0];
    run.FireOnce();
    hare.Height = kLeap;
    // The position includes the height, so both are raised by 6 and the spot below him stays at
    // (0, 5). The shot comes down there and hurts the neighbour, while he is out of reach.
    hare.SetPosition({0, 5 + kLeap});
    EXPECT_THAT(run.LossesAfter(2), testing::ElementsAre(0, 100)) << role;
  }
}

}  // namespace
