/*
 * Calls bolts down on the nearest enemies and decides what each impact leaves behind. Fire picks a
 * target for every bolt and SpawnBullet hands it over; when the bolt has landed it calls
 * AfterStrike, which may lay charged ground, send out balls, add follow-up bolts and change the
 * hero's cooldowns. Follow-up bolts do not call AfterStrike, so an impact cannot set off an
 * endless series. The bolt reads several of these fields as it lands, so a card picked during the
 * fall already counts.
 */
#include "battle/weapons/lightning/thunder_strike_weapon.h"

#include "battle/actors/atkable.h"
#include "battle/core/chance.h"
#include "battle/projectiles/damage_custom.h"
#include "battle/projectiles/dart.h"
#include "battle/scene/party.h"
#include "battle/scene/targets.h"
#include "battle/weapons/lightning/thunder_strike.h"

REGISTER(ThunderStrikeWeapon);

namespace Skill = Const::SkillType;

void ThunderStrikeWeapon::OnEquip() {
  dmgParam += Gem(Skill::GemThunderStrikeDmgUp);
  ThunderStrikeExplodeRangeParam += Gem(Skill::GemThunderStrikeRangeUp);
  GemThunderStrikeKillEnemyCDTime += Gem(Skill::GemThunderStrikeKillEnemyCD);
  ThunderStrikeExplodeDmgParam += Gem(Skill::GemThunderStrikeExplodeDmgUp);
}

// Switches and factors are set with =, so the last pick holds, while bonuses build up with +=.
// Some cards raise a bonus for an effect that another card switches on. They can be picked in
// either order, because the sum is kept until the effect uses it.
void ThunderStrikeWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::ThunderStrikeDmgUp:
      dmgParam += p[1];
      break;
    case Skill::ThunderStrikeAmount:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::ThunderStrikeDizzy:
      dmgParam += p[1];
      ThunderStrikeDizzy = true;
      break;
    case Skill::ThunderStrikeExplode:
      ThunderStrikeExplode = true;
      ThunderStrikeExplodeDmgFactor = p[5];
      break;
    case Skill::ThunderStrikeArea:
      ThunderStrikeArea = true;
      ThunderStrikeAreaDmgFactor = p[5];
      break;
    case Skill::ThunderStrikeExplodeDmgUp:
      ThunderStrikeExplodeDmgParam += p[1];
      break;
    case Skill::ThunderStrikeExplodeRange:
      ThunderStrikeExplodeRangeParam += p[1];
      break;
    case Skill::ThunderStrikeAreaDmgUp:
      ThunderStrikeAreaDmgParam += p[1];
      break;
    case Skill::ThunderStrikeAreaTimeUp:
      ThunderStrikeAreaDmgParam += p[1];
      ThunderStrikeAreaDuration += p[2];
      break;
    case Skill::ThunderStrikeBall:
      ThunderStrikeBall = true;
      ThunderStrikeBallPassthrogh = p.n(1);
      ThunderStrikeBallDmgFactor = p[5];
      break;
    case Skill::ThunderStrikeEnemyDieStrike:
      // Raises the hit on the main target alone; the splash does not use it.
      ThunderStrikeMainDmgParam += p[1];
      ThunderStrikeEnemyDieStrike = true;
      EnemyDieStrikeDmgFactor = p[5];
      break;
    case Skill::ThunderStrikeSuper:
      ThunderStrikeSuper = true;
      dmgParam += p[1];
      break;
    case Skill::ThunderStrikeLightningDmgUp:
      // Goes to the party, not to a field of this weapon.
      InBattle<Party>().AddTempAttackTypeBuff(Skill::LightingDmgUp, p[1]);
      break;
    case Skill::ThunderStrikeSputterTimesUp:
      ThunderStrikeSputterTimesUp = true;
      break;
    case Skill::ThunderStrikeChanceStrike:
      ThunderStrikeChanceStrikeChance = p[1];
      ThunderStrikeChanceStrikeDmgFactor = p[5];
      break;
    case Skill::ThunderStrikeSputterRangeUp:
      ThunderStrikeSputterRangeUpParam += p[1];
      break;
    case Skill::ThunderStrikeCD:
      SetCoolDown(p[1]);
      break;
  }
}

Task<> ThunderStrikeWeapon::Cast() {
  co_await Play("atk1");
  PlayLoop("atk2");
  Launch();
  // Four bolts at an interval of 0.3 s hold the pose for 1.2 s. Fire may be done sooner, since a
  // bolt without a target takes no time.
  co_await Hold(interval * float(Amount()));
  co_await Close("atk3");
}

// Unlike a volley it does not wait after a bolt that found no target.
Task<> ThunderStrikeWeapon::Fire() {
  for (int32_t i = 0; i < Amount(); ++i) {
    // Chosen anew for each bolt, so one burst can spread over several enemies. The plain pointer
    // is used up before the delay; beyond it the enemy might be gone.
    IAtkable* target = NearestEnemy(damage());
    if (!target) continue;
    SpawnBullet(*target);
    co_await Delay(interval);
  }
}

void ThunderStrikeWeapon::SpawnBullet(IAtkable& target) {
  // The bolt is placed where the enemy stands now, and that place becomes the centre of the
  // splash. The LifeRef lets the main hit reach the enemy even if it has moved by then.
  Emit<ThunderStrike>(
      ThunderStrikeSuper ? ThunderStrikeSuperRes : ResName(), target.ActorPosCache,
      [this, struck = LifeRef<IAtkable>(target)](auto& bolt) { bolt.InitData(*this, struck); });
}

void ThunderStrikeWeapon::AfterStrike(Vec2 at, bool killed) {
  if (ThunderStrikeArea) SpawnArea(at);
  if (ThunderStrikeBall) SpawnBall(at);
  // Both follow-ups can come from one impact: a kill and a lucky roll give two bolts, each with
  // its own factor.
  if (killed && ThunderStrikeEnemyDieStrike) SpawnStrikeSingle(at, EnemyDieStrikeDmgFactor);
  if (Rolls(ThunderStrikeChanceStrikeChance)) SpawnStrikeSingle(at, ThunderStrikeChanceStrikeDmgFactor);
  if (killed && GemThunderStrikeKillEnemyCDTime != 0) SetAllHeroCooldown();
}

void ThunderStrikeWeapon::SpawnArea(Vec2 at) {
  Emit<Patch>(ThunderStrikeAreaRes, at, [this](Patch& ground) {
    const int32_t dmg = Part(ThunderStrikeAreaDmgFactor, ThunderStrikeAreaDmgParam);
    ground.Lay(*this, dmg, ThunderStrikeAreaDuration, ThunderStrikeAreaBuffId);
  });
}

void ThunderStrikeWeapon::SpawnBall(Vec2 at) {
  for (int32_t i = 0; i < ThunderStrikeBallCount; ++i) {
    Emit<Dart>(ThunderStrikeBallRes, at, [this](Dart& ball) {
      // The last hit ends the ball, so passing through 2 enemies takes a count of 3.
      ball.Launch(*this, RandomDirection(), {.hits = Pierce::Count(ThunderStrikeBallPassthrogh + 1)});
      ball.damage = Part(ThunderStrikeBallDmgFactor);
    });
  }
}

void ThunderStrikeWeapon::SpawnStrikeSingle(Vec2 at, float factor) {
  constexpr float kSearchRadius = 2;
  // Worked out once, so the search for a target and the bolt use the same number.
  const int32_t dmg = Part(factor);
  const LifeRef<IAtkable> target =
      InBattle<Targets>().GetNearRandomTarget(at, kSearchRadius, AttackType(), dmg);
  // With no enemy in reach of the impact no bolt is spawned at all.
  if (!target) return;
  Emit<ThunderStrikeSingle>(ThunderStrikeSingleRes, at,
                            [=, this](auto& bolt) { bolt.InitData(*this, target, dmg); });
}

void ThunderStrikeWeapon::SetAllHeroCooldown() {
  // Added, not set, so each further kill raises the rate again by the gem's value.
  for (BaseWeapon* weapon : HeroWeapons()) weapon->tempCooldownRate += GemThunderStrikeKillEnemyCDTime;
}
