// The numbers of the lightning chain, the thunder ball, the magic laser and the aureole.
#include "battle/effects/effect.h"
#include "battle/scene/targets.h"
#include "battle/weapons/laser/aureole_laser.h"
#include "battle/weapons/laser/aureole_weapon.h"
#include "battle/weapons/laser/magic_laser.h"
#include "battle/weapons/laser/magic_laser_weapon.h"
#include "battle/weapons/lightning/lightning_chain.h"
#include "battle/weapons/lightning/lightning_chain_weapon.h"
#include "battle/weapons/lightning/thunder_ball.h"
#include "battle/weapons/lightning/thunder_ball_weapon.h"
#include "battle/weapons/range.h"

using testing::ElementsAre;

namespace {

// Role numbers of the four heroes whose weapons are tried here.
constexpr int32_t kChain = 501020, kThunderBall = 501021, kLaser = 501022, kAureole = 501023;
constexpr int32_t kStun = 4;  // a buff, of other heroes too

// The hit points that a dummy loses at each of its next hits.
std::vector<int64_t> NextHits(Range& run, const Enemy& dummy, size_t count) {
  // The list comes back shorter than asked for if no hit falls within a second, so a comparison
  // fails on its length and the test does not hang.
  std::vector<int64_t> hits;
  while (hits.size() < count) {
    const int64_t before = dummy.Hp;
    // Losses that fall into the same frame count as one hit. The test with the explosions relies
    // on this when it expects 100 + blast.
    if (!run.Until([&] { return dummy.Hp < before; }, 1)) break;
    hits.push_back(before - dummy.Hp);
  }
  return hits;
}

TEST(LightningChain, StrikesEachTargetOnceAndFadesAsAWhole) {
  Range run(kChain, {{0, 3}, {2, 5}});
  auto& weapon = run.weapon<LightningChainWeapon>();
  weapon.chain_interval = 0.2f;
  weapon._dmgInterval = 0.5f;
  weapon.AttackAnimAhead = 0.01f;  // shorter than the wait for the closing animation
  // Nine links for two enemies: the surplus must not strike anybody a second time.
  weapon.LinkCount = 9;
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(0.3), ElementsAre(100, 0));
  EXPECT_THAT(run.LossesAfter(0.5), ElementsAre(100, 100));
  EXPECT_EQ(run.Out<LightningChainEffect>().size(), 2u);
  // Both effects are still out just before this and both are gone after it, although the second
  // began a chain_interval of 0.2 s later than the first.
  run.Play(0.25);
  EXPECT_EQ(run.Out<LightningChainEffect>().size(), 0u);
  // The next cast must cope with whatever the finished chain has left in the weapon.
  EXPECT_NO_THROW(run.FireOnce());
}

TEST(LightningChain, HurtsThoseBetweenItsTargetsAndTheParalysedShockANeighbour) {
  Range run(kChain, {{-3, 3}, {3, 3.1f}});
  auto& weapon = run.weapon<LightningChainWeapon>();
  run.FireOnce();
  run.Play(2);
  weapon.LinkCount = 2;  // it keeps these two
  weapon.attack_line_dmg_rate = 0.5f;
  // These two join after the first cast, so their totals start at 0 while the first two already
  // stand at 100. One is on the line between the targets and loses 100 * 0.5, the other is off it.
  run.dummies.push_back(&run.Dummy({0, 3.05f}));
  run.dummies.push_back(&run.Dummy({-3, 4.5f}));
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(2), ElementsAre(200, 200, 50, 0));

  weapon.palsy_hurt_lightning_dmg_rate = 0.25f;
  // Two stuns of different kinds lie on the same dummy, but one hit on it shocks the neighbour
  // once, by 100 * 0.25 = 25.
  for (int32_t stun : {weapon.palsy_buff_id, kStun}) run.dummies[0]->AddBuffCustom(stun, &weapon);
  run.dummies[0]->TakeDamage(run.hero(), 1, &weapon, PopTextType::None);
  EXPECT_THAT(run.LossesAfter(0), ElementsAre(201, 200, 50, 25));
  run.dummies[0]->TakeDamage(run.hero(), 1, HurtAttriData{}, &weapon);  // as beams, meteors and patches hit
  EXPECT_THAT(run.LossesAfter(0), ElementsAre(202, 200, 50, 50));
  // This dummy is the nearest, at about half a unit, yet the shock goes on to the one 1.5 away,
  // whose total rises from 50 to 75.
  run.Dummy({-2.5f, 3}).AddBuffCustom(kStun, &weapon);  // nearer, but paralysed as well
  run.dummies[0]->TakeDamage(run.hero(), 1, &weapon, PopTextType::None);
  EXPECT_THAT(run.LossesAfter(0), ElementsAre(203, 200, 50, 75));
  // A shield of 1 takes up the whole hit of 1. The hit points stay as they were, and no shock may
  // follow.
  run.dummies[0]->SetShildValue(1);
  run.dummies[0]->TakeDamage(run.hero(), 1, &weapon, PopTextType::None);
  EXPECT_THAT(run.LossesAfter(0), ElementsAre(203, 200, 50, 75)) << "nothing has hurt him";
}

TEST(LightningChain, ItsBallsGoWhenTheHeroineFalls) {
  Range run(kChain, {{0, 3}});
  run.weapon().ReadyIn(0);
  // Effects must have been out before the heroine falls, or the empty list at the end would prove
  // nothing.
  ASSERT_TRUE(run.Until([&] { return !run.Out<Effect>().empty(); }, 10));
  run.hero().OnDead(KillType::Default, nullptr);
  run.Play(5);
  EXPECT_TRUE(run.Out<Effect>().empty());
}

TEST(LinkLine, HurtsBetweenItsAnchorsUntilOneIsGone) {
  Range run(kChain, {{-3, 5}, {3, 5}, {0, 5}});
  // The line is emitted without a cast, and its limit is switched off before InitWeapon ties it to
  // the two anchors. The third dummy stands between them and takes the 100.
  run.weapon().Emit<LinkLine>("LinkLine", Vec2(), [&](LinkLine& line) {
    line.FrameAttckCountLimit = false;
    line.InitWeapon(run.weapon(), run.dummies[0]->object(), run.dummies[1]->object());
  });
  EXPECT_EQ(run.LossesAfter(0.3)[2], 100);
  // Losing one anchor is enough, and the line has up to 2 s to go.
  run.dummies[0]->Kill();
  EXPECT_TRUE(run.Until([&] { return run.Out<LinkLine>().empty(); }, 2));
}

TEST(ThunderBall, IsNotDroppedOnAnEnemyThatHasLeaptOutOfTheView) {
  Range run(kThunderBall, {{0, 3}, {2, 5}});
  for (IAtkable* (Aim::*choose)() : {&Aim::Remembered, &Aim::Unspent}) {
    // A new Aim for each of the two methods, so that no choice is carried over. The first dummy is
    // also put back, since the round before has left it at height 20.
    Aim aim(run.weapon());
    run.dummies[0]->SetPosition({0, 3});
    // The battle needs a few frames to take note of the new place before anything is chosen.
    run.Play(0.1);
    ASSERT_EQ((aim.*choose)(), run.dummies[0]);
    run.dummies[0]->SetPosition({0, 20});
    run.Play(0.1);
    EXPECT_EQ((aim.*choose)(), run.dummies[1]);
  }
}

TEST(ThunderBall, SparesAnEnemyForAMomentWhomAnotherOneHasHurt) {
  // Each call plays a battle of its own, so the two losses compared below differ just in the
  // number of balls.
  const auto harm = [](int32_t balls) {
    Range run(kThunderBall, {{0, 4}});
    auto& weapon = run.weapon<ThunderBallWeapon>();
    weapon._amount = balls;
    weapon.speedModify = 0;
    run.FireOnce();
    run.Play(5);
    return run.Lost(*run.dummies[0]);
  };
  EXPECT_GT(harm(1), 0);
  // Two balls that hurt independently would do about double the harm. The bound of 1.5 shows that
  // one spares whom the other has just hurt, and leaves room for differences in timing.
  EXPECT_LT(double(harm(2)), 1.5 * double(harm(1)));
}

TEST(ThunderBall, StaysOnTheFieldAndLeavesBallsAndAHoleButNoLightning) {
  Range run(kThunderBall, {{0, 4}, {3, 8}});
  auto& weapon = run.weapon<ThunderBallWeapon>();
  for (int32_t card : {11606, 11607, 11608, 11609}) run.Take(card);
  weapon._speed = 12;
  weapon._duration = 4;
  run.FireOnce();
  run.Play(0.5);
  // Lightning must be out now, so that its absence at the end shows that it went with the ball.
  EXPECT_EQ(run.Out<ThunderBallLightning>().size(), 2u);
  const LifeRef<ThunderBall> ball = run.Out<ThunderBall>().at(0);
  // The reference turns false when the ball ends, which ends the loop. Until then the ball may
  // stray half a unit beyond the view or below the enemies' lowest place, in any frame.
  for (; ball; run.Frame()) {
    ASSERT_LT(InBattle<Targets>().ViewPortDistance(ball->Position()), 0.5f);
    ASSERT_GT(ball->Position().y, TheBattle().enemy_min_y - 0.5f);
  }
  run.Play(0.1);
  EXPECT_EQ(run.Out<ThunderBallSmall>().size(), size_t(weapon.DivisionCount));
  EXPECT_EQ(run.Out<ThunderBallBlackHole>().size(), 1u);
  EXPECT_EQ(run.Out<ThunderBallLightning>().size(), 0u);
}

TEST(ThunderBall, LeavesBallsThatHurtTheWholeCrowdAroundThem) {
  Range run(kThunderBall, {{-0.1f, 5}, {0, 5}, {0.1f, 5}});
  auto& weapon = run.weapon<ThunderBallWeapon>();
  weapon.DivisionCount = 1;
  // The ball is spawned directly, without a cast. A single one has to hurt all three dummies, and
  // each of them once within 0.3 s.
  weapon.SpawnSmallBall({0, 5});
  EXPECT_THAT(run.LossesAfter(0.3), ElementsAre(100, 100, 100));
}

TEST(MagicLaser, HurtsWhatItCrossesOnceATickAndItsFocusGrows) {
  Range run(kLaser, {{-3, 3}, {3, 3.1f}});
  auto& weapon = run.weapon<MagicLaserWeapon>();
  weapon.EffectAmount = 1;
  weapon.reflect_laser_dmg_factor = 0.25f;
  weapon.main_target_dmg_eff = 1;
  weapon.main_target_step_dmg_max_eff = 1;
  weapon.step_dmg_max_step = 4;
  run.FireOnce();
  // The focus and the reflected beam have found their two victims by now. The third dummy comes
  // later, so it is hurt for standing in the way and not as a target.
  ASSERT_EQ(weapon.aroundActors.victims().size(), 2u);
  run.dummies.push_back(&run.Dummy({0, 3.05f}));
  // The focus takes 100 * (1 + 1) at first and a quarter of 100 more at each tick until the fourth
  // step: 200, 225, 250, 275, then 300 for good. The six hits add up to 1550, while the others
  // take 25 a tick.
  EXPECT_THAT(NextHits(run, *run.dummies[0], 6), ElementsAre(200, 225, 250, 275, 300, 300));
  EXPECT_THAT(run.LossesAfter(0), ElementsAre(1550, 6 * 25, 6 * 25));
}

TEST(MagicLaser, TheBetterOfTwoBendsCounts) {
  WeaponRun run(kLaser);
  run.Take(10311);
  const float better = run.weapon<MagicLaserWeapon>().reflect_laser_dmg_factor;
  // The card with the greater factor comes first, so a plain assignment by the second one would
  // lower it and be noticed.
  run.Take(10305);
  EXPECT_EQ(run.weapon<MagicLaserWeapon>().reflect_laser_dmg_factor, better);
}

TEST(MagicLaser, MovesOnAfterAKillAndGrowsWithIt) {
  Range run(kLaser, {{3, 5}});
  // This one is nearer and has 150 hit points, so it dies at the second hit of 100. After the kill
  // the beam does 100 * 1.5 to the next target from its first hit on.
  run.Dummy({-3, 3}, 150);
  run.weapon<MagicLaserWeapon>().MagicLaserDmgUpWhenKill_Skin_Param = 0.5f;
  run.FireOnce();
  EXPECT_THAT(NextHits(run, *run.dummies[0], 2), ElementsAre(150, 150));
}

TEST(MagicLaser, DoesNotGrowWithTheKillsOfItsExplosions) {
  Range run(kLaser, {{0, 3}});
  run.Dummy({0.5f, 3.2f}, 10);
  auto& weapon = run.weapon<MagicLaserWeapon>();
  weapon.is_exploade = true;
  weapon.MagicLaserDmgUpWhenKill_Skin_Param = 0.5f;
  run.FireOnce();
  // The blast is read before the neighbour with 10 hit points has died of it. If that kill
  // counted, the later hits would exceed 100 + blast.
  const int32_t blast = weapon.ExplodeDmg();
  EXPECT_THAT(NextHits(run, *run.dummies[0], 2), ElementsAre(100 + blast, 100 + blast));
}

TEST(MagicLaser, GoesStraightToATargetThatComesLate) {
  Range run(kLaser, {});
  // Launch fires although nobody is there to be aimed at, and the beam then waits with a heading
  // of zero.
  run.weapon().Launch();
  run.Play(0.5);
  run.Dummy({3, 5});
  const MagicLaserEffect& laser = *run.Out<MagicLaserEffect>().at(0);
  ASSERT_TRUE(run.Until([&] { return laser.Heading() != Vec2(); }, 1));
  // The very first heading must already lean to the right. A beam that swung over from straight up
  // would start with an x near 0.
  EXPECT_GT(laser.Heading().x, 0.4f);
}

TEST(Aureole, DoublesAgainstThoseWhoStayInTheBeam) {
  Range run(kAureole, {{0, 3}, {0, 7}, {2, 5}});
  auto& weapon = run.weapon<AureoleWeapon>();
  weapon.hit_times = 10;
  // 10 * 1.15 = 11.5 is cut to 11 ticks. The first three do 100 and the other eight 200, so 1900
  // for each of the two in the beam.
  weapon.hit_times_factor = 0.15f;  // 11 ticks
  weapon.AureoleTimesUp = true;
  weapon.MaxDmgTimes = 3;
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(5), ElementsAre(3 * 100 + 8 * 200, 3 * 100 + 8 * 200, 0));
}

TEST(Aureole, ASweepReachesBothEndsOfTheWallFromEachPlace) {
  for (const float place : {-2.8f, 0.0f, 2.8f})
    for (const float end : {-3.4f, 3.4f}) {
      WeaponRun run(kAureole);
      // Only the sideways place changes. From the far side the sweep must be wide enough to cover
      // 6.2 units at a height of 1.5.
      run.hero().SetPosition({place, run.hero().WPosition().y});
      for (const int32_t card : {12807, 12810}) run.Take(card);
      const Enemy& enemy = run.Dummy({end, 1.5f});
      EXPECT_TRUE(run.Until([&] { return run.Lost(enemy) > 0; }, 10)) << place << " " << end;
    }
}

TEST(Aureole, SweepsThereAndBackAndFiresAtMostFiveBeamsFromKills) {
  Range run(kAureole, {{3, 8}});
  // Seven enemies in one column, each with just enough hit points for one tick, die together. That
  // is two kills more than the beams allowed.
  for (int i = 0; i < 7; ++i) run.Dummy({0, 2 + float(i)}, 100);
  auto& weapon = run.weapon<AureoleWeapon>();
  weapon.AureoleKillEnemyLaserDmgFactor = 1;
  run.FireOnce();
  run.Play(weapon.hit_interval + 0.1);
  EXPECT_EQ(run.Out<AureoleLaserSecond>().size(), 5u);

  const float stands = run.Out<AureoleLaser>().at(0)->object().Angle();
  // The flag is set while a beam is out, and that beam has to stay still.
  weapon.AureoleFireBack = true;
  run.Play(0.1);
  EXPECT_EQ(run.Out<AureoleLaser>().at(0)->object().Angle(), stands) << "the card counts from the next one";

  // The old beam must be gone first, or at(0) below would find it in place of the new one.
  run.Play(3);
  weapon.isFireBack = true;
  run.FireOnce();
  const AureoleLaser& beam = *run.Out<AureoleLaser>().at(0);
  // The time of one sweep is that of its ticks. After it the beam stands at end_angle, and half a
  // sweep later it is back in the middle, at about 0 degrees.
  const float one_way = weapon.hit_interval * float(weapon.Ticks());
  run.Play(one_way);
  EXPECT_NEAR(beam.object().Angle(), beam.end_angle, 5);
  run.Play(one_way / 2);
  EXPECT_NEAR(beam.object().Angle(), 0, 5);
}

}  // namespace
