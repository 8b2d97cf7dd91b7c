/*
 * Loop moves the aiming circle frame by frame, while Shoot starts a volley that runs as a
 * coroutine and sends missiles to random points in the circle. The two meet in curRotAngle and
 * beginShoot: StartShoot clears the angle and raises the flag, Loop then adds up the turn, and the
 * volley ends once the sum has passed TotalAngle. A missile gets its target and numbers in
 * InitData, then flies by CustomUpdate until Fly reports the end, when it explodes, deals its
 * damage and finishes.
 */
#include "battle/enemy_skills/guided_missiles.h"

#include "battle/battle.h"
#include "battle/effects/effect.h"
#include "battle/units/hero.h"
#include "util/geometry.h"
#include "util/random.h"

REGISTER(GuidedMissilesData);
REGISTER(GuidedMissilesWeapon);
REGISTER(EnemyGuidedMissilesEffect);

// ---- The skill

void GuidedMissilesWeapon::OnData() {
  // StartShoot divides by Amount(), so a zero in the data must not reach _amount.
  _amount = std::max(data->Amount, 1);
  Circle->SetLocalScale(range());
  Circle->SetPosition(Position() + Vec2{data->CircleDistance, 0});
}

void GuidedMissilesWeapon::Loop() {
  if (!data || Now().step == 0 || IsTimeStop()) return;
  const float turn = data->CircleSpeed * Now().step;
  // Added before the chase below can return, so a volley goes on while the circle follows the
  // hero: 360 degrees at 10 a second take 36 seconds.
  if (beginShoot) curRotAngle += turn;

  const Battle& battle = TheBattle();
  if (data->Track && battle.CheckHeroVaild()) {
    const Vec2 hero = battle.controlHero->WPosition();
    if (Utils::CircleAttack(hero, Position(), data->CircleDistance))
      return Circle->SetPosition(
          engine::Lerp(Circle->Position(), hero, std::clamp(lockTargetLerp, 0.0f, 1.0f)));
  }
  // Taken from where the circle is now, so after a chase it rejoins its orbit on that side, at the
  // full CircleDistance at once.
  const Vec2 outwards = (Circle->Position() - Position()).Normalized();
  const Vec2 turned = Utils::Math::VecRotateRoundDir(outwards, data->Clockwise ? -turn : turn);
  Circle->SetPosition(Position() + turned * data->CircleDistance);
}

void GuidedMissilesWeapon::Shoot(float skillTime) {
  if (!CanEmitter()) return;
  SyncDamage();
  EnemyBaseWeapon::Shoot(skillTime);
  Spawn(StartShoot());
}

Task<> GuidedMissilesWeapon::StartShoot() {
  curRotAngle = 0;
  beginShoot = true;
  PlayContinueSound();
  // The circle stands still once the battle is over, so the angle alone would never end the volley.
  while (curRotAngle <= data->TotalAngle && CanEmitter() && !TheBattle().GameOver) {
    ShootCreate(Utils::RandomCirclePos(range() / 2, Circle->Position()));
    // An Amount of 4 gives a wait of 0.25 seconds between missiles.
    co_await OwnTime(1 / float(Amount()));
  }
  beginShoot = false;
  StopContinueSound();
}

void GuidedMissilesWeapon::ShootCreate(Vec2 target) {
  PlayEffect(earlyWarning, {.at = target});
  Emit<EnemyGuidedMissilesEffect>(
      ResName(), [this] { return Position(); },
      [this, target](auto& missile) { missile.InitData(*this, target); });
}

// ---- The missile

void EnemyGuidedMissilesEffect::InitData(GuidedMissilesWeapon& weapon, Vec2 target) {
  Begin(weapon, false);
  SetActorType(false);
  range = weapon.data->HitDmgRange;
  SetScale(range);
  flight_ = {.Target = target, .rotSpeed = weapon.data->angulaSpeed, .forcedirtime = forcedirtime};
  // The way covered in one step, fixed at launch: a speed of 6 and a step of 0.02 give 0.12.
  explodedis = speed() * Now().step;
  const float sideways = Utils::RandomInt(0, 2) == 0 ? 90 : -90;
  // It leaves at a right angle to the line to its target, so it has to curve in.
  object().SetAngle(engine::AngleOf(target - Position()) + sideways);
}

void EnemyGuidedMissilesEffect::CustomUpdate(float seconds) {
  if (!flight_.Fly(object(), speed(), explodedis, seconds)) return;
  PlayerExplosionEffect(Position(), range);
  CastDamage();
  Finish();
}
