/*
 * Turns one cast, or a follow-up pattern handed in by another skill, into projectiles spread over
 * time. Both paths meet in ManualEmitter(), which settles the aim once and picks a shooter by the
 * pattern's type; the shooters run as tasks and end in CreatBullet(). Counts, angles and row
 * shapes come from the pattern, while the waits come from the weapon's own asset.
 */
#include "battle/enemy_skills/enemy_ballistic_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/core/factors.h"
#include "battle/enemy_skills/enemy_ballistic.h"
#include "tables/guild_tables.h"
#include "util/geometry.h"
#include "util/random.h"

REGISTER(EnemyBallisticWeapon);

namespace {

constexpr int32_t kBossBulletDamageEffect = 10601;  // a row of GuildBossEffect

// Where projectile `index` of an arrow-shaped row starts, relative to the row's tip.
Vec2 RowOffset(const EnemyBallisticData& pattern, Vec2 line, int32_t index) {
  // With RuleRow 5, RuleSpacing 1 and RuleArrowSpacing 0.5, columns 0 to 4 sit at -2, -1, 0, 1, 2
  // across the line and 1, 0.5, 0, 0.5, 1 behind its tip. The floor applies to the distance, not
  // to a column number.
  const int32_t column = pattern.RuleRow > 0 ? index % pattern.RuleRow : index;
  const float half_width = std::floor(pattern.RuleSpacing * float(pattern.RuleRow - 1) / 2);
  const float behind = float(std::abs(column - pattern.RuleRow / 2)) * pattern.RuleArrowSpacing;
  return Vec2{-line.y, line.x} * (float(column) * pattern.RuleSpacing - half_width) - line * behind;
}

}  // namespace

void EnemyBallisticWeapon::OnData() {
  _distance = data->Distance;
  _passthrough = data->passthrough;
  // GetData() fills bossEffects before it calls this, so the bonus is in dmgParam before the first
  // shot is worked out.
  for (const DRGuildBossEffect* effect : bossEffects)
    if (effect->Id == kBossBulletDamageEffect) dmgParam += effect->param1;
}

int32_t EnemyBallisticWeapon::GetCustomDamage(const BaseWeaponScriptableData& pattern) const {
  // The pattern supplies the factor and the weapon the flat part. The owner's bonus is a share on
  // top: 0.25 makes 125 of 100.
  const int32_t shot = OfAttack(pattern.DmgParams[0], dmgParam);
  return owner() ? MulCeil(1 + owner()->EnemyBulletDmgUp, shot) : shot;
}

void EnemyBallisticWeapon::Emitter() {
  if (!data) return LogInfo(" weapon data is null ");
  EnemyBaseWeapon::Emitter();
}

void EnemyBallisticWeapon::Shoot(float skillTime) {
  EnemyBaseWeapon::Shoot(skillTime);
  ManualEmitter(Position(), data, false);
}

void EnemyBallisticWeapon::ManualEmitter(Vec2 position, const BallisticPattern& pattern, bool manual) {
  // The pattern may be another asset than `data`, but `data` must be there as well, because the
  // shooters read their waits from it.
  if (!CanEmitter() || !data || !pattern) return;
  SyncDamage();
  // A zero fixedTargetAngle means that the pattern has no direction of its own and aims at the
  // goal. Without a goal nothing is fired.
  const std::optional<Vec2> aim =
      pattern->fixedTargetAngle != Vec2() ? pattern->fixedTargetAngle : AimFrom(position);
  if (!aim) return;
  // Without a start, CreatBullet() reads the weapon's position for each projectile, so a long
  // pattern follows a moving enemy.
  const Start start = manual ? Start(position) : std::nullopt;
  switch (pattern->ballisticType) {
    case BallisticType::Normal:
    case BallisticType::Curve:
    case BallisticType::Wave:
      return NormalShoot(pattern, *aim, start);
    case BallisticType::Tracking:
    case BallisticType::CurveTracking:
      return Spawn(StreamShoot(pattern, *aim, start, 0));
    case BallisticType::OpenFire:
      // Here Angle is the width of the random spray, not of a fan, and the shots leave from the
      // weapon even in a manual call.
      return Spawn(StreamShoot(pattern, *aim, std::nullopt, pattern->Angle));
    case BallisticType::Rule:
      // Rows take the position itself, manual or not: every offset of the pattern is measured from
      // one point that stays put.
      return Spawn(RuleShoot(pattern, *aim, position));
  }
}

void EnemyBallisticWeapon::NormalShoot(const BallisticPattern& pattern, Vec2 aim, Start start) {
  FanPattern fan(*pattern, aim);
  // Stricter than the constructor, which looks at LineInterval alone: lines run by themselves only
  // if the pattern has both intervals. With LineInterval 0.2 and Interval 0 it fires volleys.
  fan.lineByLine = pattern->LineInterval > 0 && pattern->Interval > 0;
  const auto wait = [&](float seconds) {
    // In volleys a wait of 0 has to become none, since even a wait of 0 costs a frame and would
    // pull the lines of a volley apart.
    return fan.lineByLine || seconds > 0 ? std::optional(seconds) : std::nullopt;
  };
  fan.lineWait = wait(data->LineInterval);
  fan.shotWait = wait(data->Interval);
  Spawn(FireFan(fan, [this, pattern, start](Vec2 direction) { CreatBullet(pattern, direction, start); }));
}

// One shot after another, each at a random angle within `spread` degrees.
Task<> EnemyBallisticWeapon::StreamShoot(BallisticPattern pattern, Vec2 aim, Start start, float spread) {
  for (int32_t i = 0; float(i) < pattern->OneCount && Active(); ++i) {
    // A spread of 30 turns the shot by -15 to 15 degrees; a spread of 0 keeps the aim and draws no
    // random number.
    const float turn = spread > 0 ? Utils::Fight().Range(-spread / 2, spread / 2) : 0;
    CreatBullet(pattern, Utils::Math::VecRotateRoundDir(aim, turn), start);
    co_await OwnTime(data->Interval);
  }
}

// The pattern is taken by value, as in the other tasks here, because the task goes on after the
// caller's reference may have ended. Lines overlap: the next one starts after LineInterval,
// whether or not the rows of the last are out.
Task<> EnemyBallisticWeapon::RuleShoot(BallisticPattern pattern, Vec2 aim, Vec2 start) {
  const FanPattern fan(*pattern, aim);
  for (int32_t line = 0; float(line) < fan.lines && Active(); ++line) {
    Spawn(ShootRule(pattern, fan.Line(line), start));
    if (data->LineInterval > 0) co_await OwnTime(data->LineInterval);
  }
}

Task<> EnemyBallisticWeapon::ShootRule(BallisticPattern pattern, Vec2 line, Vec2 start) {
  for (int32_t i = 0; float(i) < pattern->OneCount; ++i) {
    // The wait falls before the first projectile of a new row: with RuleRow 3 and OneCount 7 that
    // is before projectiles 3 and 6. Active() is asked afterwards, so a skill that was switched
    // off meanwhile fires no further row.
    if (i > 0 && pattern->RuleRow > 0 && i % pattern->RuleRow == 0) co_await OwnTime(data->Interval);
    if (!Active()) co_return;
    CreatBullet(pattern, line, start + RowOffset(*pattern, line, i));
  }
}

void EnemyBallisticWeapon::CreatBullet(const BallisticPattern& pattern, Vec2 direction, Start start) {
  // A double wave is two projectiles with the same start and direction, told apart by the phase, 0
  // or 1, that InitWave() gets.
  const int32_t count = pattern->ballisticType == BallisticType::Wave && pattern->WaveDouble ? 2 : 1;
  const auto place = [this, start] { return start.value_or(Position()); };
  for (int32_t phase = 0; phase < count; ++phase) {
    Emit<EnemyBallistic>(pattern->BallisticRes, place,
                         [this, pattern, direction, phase](EnemyBallistic& bullet) {
                           bullet.InitEnemyBallistic(*this, pattern, direction.Normalized(), Position());
                           bullet.InitWave(phase);
                         });
  }
}
