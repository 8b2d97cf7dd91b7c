/*
 * Turns cards into the numbers of the aureole and raises its beams. Cast plays the animations
 * around the shot and holds the pose for the ticks of one sweep, while Fire picks the target and
 * emits the main beam. That beam calls back into SpawnLaser at its ticks and SpawnEnemyLaser at
 * its kills, and both end in SpawnShortBeam. The two sides share the direction and the count of
 * kill beams, which Fire sets anew.
 */
#include "battle/weapons/laser/aureole_weapon.h"

#include "battle/core/factors.h"
#include "battle/weapons/laser/aureole_laser.h"
#include "util/geometry.h"
#include "util/random.h"

REGISTER(AureoleWeapon);

namespace Skill = Const::SkillType;

void AureoleWeapon::OnShown(const Shown& shown) {
  shown.Get(Attr::DurationDamage, weaponDmgParam);
  shown.Get(Attr::DamageInterval, hit_interval);
}

void AureoleWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::AureoleDmgUp:
    case Skill::AureoleLaserDmgUp:
      dmgParam += p[1];
      break;
    case Skill::AureoleSlow:
      dmgParam += p[1];
      hitBuffs.Add(AureoleSlowBuffId);
      break;
    case Skill::AureoleTimesUp:
      hit_times_factor += p[1];
      SetCoolDown(p[2]);
      AureoleTimesUp = true;
      break;
    case Skill::AureoleDmgDeep:
      hitBuffs.Add(AureoleDmgDeepBuffId);
      break;
    case Skill::AureoleHitTimesUp:
      hit_times += p.n(1);
      break;
    case Skill::AureoleAreaUp:
    case Skill::AureoleAttackWidth:
      // Widths multiply where the damage bonuses add up: two cards of 0.5 give 1.5 * 1.5 = 2.25.
      width *= 1 + p[1];
      break;
    case Skill::AureoleLaser:
      AureoleLaserDmgFactor = p[5];
      break;
    case Skill::AureoleFireBack:
      dmgParam += p[1];
      AureoleFireBack = true;
      hit_times_factor += p[2];
      break;
    case Skill::AureoleKillEnemyLaser:
      AureoleKillEnemyLaserDmgFactor = p[5];
      break;
    case Skill::AureoleCD:
      SetCoolDown(p[1]);
      break;
  }
}

// The cards' shares are summed before they multiply: 0.5 and 0.25 on 4 ticks give 1.75 * 4 = 7.
int32_t AureoleWeapon::Ticks() const { return MulTrunc(1 + hit_times_factor, hit_times); }

Task<> AureoleWeapon::Cast() {
  co_await Play("atk1");
  PlayLoop("atk2");
  Launch();
  co_await Hold(hit_interval * float(Ticks()));
  co_await Close("atk3");
}

Task<> AureoleWeapon::Fire() {
  curr_skill_enemy_laser_count = 0;
  const IAtkable* target = NearestEnemy(damage());
  if (!target) co_return;
  // Kept for the whole shot, since SpawnLaser needs it at later ticks. It does not turn with a
  // sweeping beam, so the short beams stay around the first aim.
  main_laser_dir = Toward(Position(), target);
  Emit<AureoleLaser>(ResName(), Position(),
                     [this](AureoleLaser& beam) { beam.InitData(*this, main_laser_dir); });
}

void AureoleWeapon::SpawnLaser() {
  constexpr float kMostSlant = 30;  // degrees
  if (AureoleLaserDmgFactor <= 0) return;
  const float slant = Utils::Fight().Range(-kMostSlant, kMostSlant);
  SpawnShortBeam(AureoleSecondRes, Position(), Utils::Math::VecRotateRoundDir(main_laser_dir, slant),
                 AureoleLaserDmgFactor);
}

void AureoleWeapon::SpawnEnemyLaser(Vec2 from) {
  if (AureoleKillEnemyLaserDmgFactor <= 0 || curr_skill_enemy_laser_count >= skill_enemy_laser_limit) return;
  const IAtkable* target = RandomEnemy(damage());
  if (!target) return;
  // Counted only once a target is found, so a kill with nobody left to aim at does not use up the
  // limit.
  ++curr_skill_enemy_laser_count;
  SpawnShortBeam(AureoleEnemyLaserRes, from, Toward(from, target), AureoleKillEnemyLaserDmgFactor);
}

void AureoleWeapon::SpawnShortBeam(const std::string& res, Vec2 from, Vec2 direction, float factor) {
  Emit<AureoleLaserSecond>(res, from,
                           [=, this](auto& beam) { beam.InitData(*this, direction, Part(factor)); });
}
