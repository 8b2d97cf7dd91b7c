/*
 * Holds the numbers that cards and gems raise, and spawns what a thunder ball sets off. Cast
 * starts the volley and Fire drops the balls; from then on a ball calls back into this class as it
 * flies, hits or ends. Since balls read these fields while they are out, a card picked during a
 * flight can affect balls already on the field. New objects are set up in callbacks handed to
 * Emit, and work that happens later holds its ball or enemy by LifeRef.
 */
#include "battle/weapons/lightning/thunder_ball_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/motion.h"
#include "battle/scene/targets.h"
#include "battle/weapons/lightning/thunder_ball.h"

REGISTER(ThunderBallWeapon);

namespace Skill = Const::SkillType;

void ThunderBallWeapon::OnEquip() {
  dmgParam += Gem(Skill::GemThunderBallDmgUp);
  // The cast drops a fraction: 2.5 would add 2.
  GemThunderBallDivisionNum += int32_t(Gem(Skill::GemThunderBallDivision));
  ThunderBallExploadeDmgParam += Gem(Skill::GemThunderBallExplodeDmgUp);
  GemThunderBallDizzyChance += Gem(Skill::GemThunderBallDizzy);
}

// Bonuses raised with += build up over the picks, while values set with = are replaced. Two cards
// set DivisionCount: a count of 2 followed by ThunderBallDivisionNotSmall with 3 leaves 3, not 5.
void ThunderBallWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::ThunderBallDmgUp:
      dmgParam += p[1];
      break;
    case Skill::ThunderBallDuration:
      effectExistTimeRate += p[1];
      break;
    case Skill::ThunderBallSpeedUp:
      dmgParam += p[1];
      speedModify += p[2];
      break;
    case Skill::ThunderBallSizeUp:
      Effect_rangeModify += p[1];
      break;
    case Skill::ThunderBallDrag:
      dmgParam += p[1];
      enable_pull_effect = true;
      break;
    case Skill::ThunderBallLightingChain:
      ThunderBallLightingChainDmgFactor = p[5];
      break;
    case Skill::ThunderBallDivision:
      DivisionCount = p.n(1);
      break;
    case Skill::ThunderBallDivisionNotSmall:
      DivisionCount = p.n(1);
      // Nothing here resets the flag, so a ThunderBallDivision picked afterwards changes the count
      // and keeps the normal art.
      ThunderBallDivisionNotSmall = true;
      break;
    case Skill::ThunderBallEndBlackHole:
      ThunderBallEndBlackHoleDmgFactor = p[5];
      break;
    case Skill::ThunderBallLighting:
      ThunderBallThunderboltChance = p[1];
      ThunderBallThunderboltDmgFactor = p[5];
      break;
    case Skill::ThunderBallExplode:
      ThunderBallExploadeDmgFactor = p[5];
      break;
    case Skill::ThunderBallDmgUpBuff:
      ThunderBallDmgUpBuff = true;
      break;
    case Skill::ThunderBallFristBlackHole:
      ThunderBallStartBlackHoleDmgFactor = p[5];
      break;
    case Skill::ThunderBallCD:
      SetCoolDown(p[1]);
      break;
  }
}

Task<> ThunderBallWeapon::Cast() {
  co_await Play("atk1");
  PlayLoop("atk2");
  Launch();
  // This is the same duration() that a ball gets as its life, so the looped pose lasts about as
  // long as the balls.
  co_await Hold(duration());
  co_await Close("atk3");
}

Task<> ThunderBallWeapon::Fire() {
  return Volley([this](int32_t) {
    constexpr Vec2 kWithoutTarget{0, 1};
    // May be null; the ball then appears at the fixed point (0, 1), and the cast is not lost.
    const IAtkable* target = aim.Remembered();
    Emit<ThunderBall>(ResName(), target ? target->ActorPosCache : kWithoutTarget,
                      [this](ThunderBall& ball) { ball.InitData(*this); });
  });
}

void ThunderBallWeapon::SpawnSmallBall(Vec2 at) {
  const std::string& res =
      ThunderBallDivisionNotSmall ? ThunderBallDivisionNormalRes : ThunderBallDivisionSmallRes;
  // Whichever art is chosen, these are ThunderBallSmall, so they wander and hit but do not pull,
  // divide or open holes.
  for (int32_t i = 0; i < DivisionCount; ++i)
    Emit<ThunderBallSmall>(res, at, [this](auto& ball) { ball.Wander(*this, ThunderBallDivisionDuration); });
}

void ThunderBallWeapon::SpawnBlackHole(Vec2 at, float factor) {
  // Lets an ending ball call this without knowing whether the card was picked.
  if (factor <= 0) return;
  Emit<ThunderBallBlackHole>(ThunderBallBlackHoleRes, at, [this, factor](auto& hole) {
    // Worked out once, as the hole is set up; later cards do not change a hole that is already
    // open.
    hole.InitData(*this, MulTrunc(factor, origin_damage()));
  });
}

void ThunderBallWeapon::SpawnThunderBallThunderbolt(IAtkable& victim) {
  // The damage falls when the effect reports its hit. By then the enemy or the weapon may be gone,
  // hence the two references and the test. The share is read at that moment too, not when the bolt
  // is called.
  const auto strike = [weapon = Ref(this), struck = LifeRef<IAtkable>(victim)] {
    if (!weapon || !struck) return;
    const int32_t dmg = weapon->Part(weapon->ThunderBallThunderboltDmgFactor);
    struck->TakeDamage(*weapon->owner(), dmg, weapon.Get(), PopTextType::None);
  };
  PlayEffect(ThunderBallThunderboltRes, {.at = victim.ActorPosCache},
             [strike](Effect& bolt) { bolt.SetHitEvent(strike); });
}

void ThunderBallWeapon::SpawnLightning(ThunderBall& ball, IAtkable& target) {
  // Ball and target may be gone before the lightning is set up. Held by LifeRef, they then test as
  // missing, and the lightning ends on its first update.
  const auto bind = [this, source = LifeRef<BaseWeaponEntity>(ball),
                     held = LifeRef<IAtkable>(target)](ThunderBallLightning& lightning) {
    lightning.InitData(*this, source, held, Part(ThunderBallLightingChainDmgFactor), LightningInterval);
  };
  Emit<ThunderBallLightning>(LightningRes, Vec2(), bind);
}

// Takes the ball by LifeRef because the coroutine sleeps before using it; a ball that has ended
// meanwhile fires nothing.
Task<> ThunderBallWeapon::ShootGemDivision(LifeRef<ThunderBall> ball) {
  constexpr int32_t kMostTargets = 10, kHits = 4;
  constexpr float kReach = 10;
  co_await Delay(GemThunderBallDivisionDelay);
  if (!ball) co_return;
  const Vec2 at = ball->Position();
  // One shot goes to each enemy found: a GemThunderBallDivisionNum of 12 is cut to 10, and with
  // three enemies in reach only three shots are fired.
  const int32_t count = std::min(GemThunderBallDivisionNum, kMostTargets);
  for (const IAtkable* target : InBattle<Targets>().GetPosAroundTargets(at, count, kReach, AttackType())) {
    // The direction is fixed here, before the shot is set up, so the shot needs no hold on its
    // target.
    Emit<Dart>(GemThunderBallDivisionRes, at, [this, direction = TowardOrAnywhere(at, *target)](Dart& shot) {
      shot.Launch(*this, direction, {.hits = Pierce::Count(kHits), .life = Flight::kForever});
      shot.damage = Part(GemThunderBallDivisionDmgFactor);
    });
  }
}

void ThunderBallWeapon::DragRangeTargets(Vec2 centre, float seconds) {
  for (IAtkable* near :
       InBattle<Targets>().GetPosAroundTargets(centre, kMostTowed, drag_effect_range, AttackType()))
    Tow(near, centre, drag_effect_speed, seconds);
}
