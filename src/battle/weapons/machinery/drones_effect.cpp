/*
 * A drone flies straight until its distance is used up and, whenever its ticker fires, lets
 * Shoot() decide whether an enemy is near enough for a bullet. Sight, spread and firing interval
 * are copied at launch, but the speed is read from the weapon at each step, so a level gained in
 * flight changes only the speed.
 */
#include "battle/weapons/machinery/drones_effect.h"

#include "battle/actors/atkable.h"
#include "battle/scene/targets.h"
#include "battle/weapons/machinery/drones_weapon.h"
#include "util/geometry.h"
#include "util/random.h"

REGISTER(DronesEffect);

void DronesEffect::InitData(DronesWeapon& sent_by, bool upToDown) {
  weapon = sent_by;
  Begin(sent_by, false);
  Dir = {0, upToDown ? -1.0f : 1.0f};
  FlyDistance = DestoryDistance;
  ShootRadius = sent_by.ShootRadius();
  shootAngle = sent_by.ShootAngle();
  shots_ = {sent_by.ShootIntervals()};
  curAtkTarget = {};
  object().PointRight(Dir);
}

void DronesEffect::CustomUpdate(float seconds) {
  const float distance = weapon->DroneSpd() * seconds;
  object().SetPosition(Position() + Dir * distance);
  FlyDistance -= distance;
  if (FlyDistance <= 0) return Finish();
  // Only a drone flying down can leave the enemies behind it; one flying up has them ahead.
  const bool passed_all = Dir.y < 0 && Position().y < TheBattle().enemy_min_y;
  if (!passed_all && shots_.Tick(seconds)) Shoot();
}

void DronesEffect::Shoot() {
  if (!curAtkTarget)
    curAtkTarget = InBattle<Targets>().GetNearRandomTarget(Position(), ShootRadius,
                                                           Const::TableDefine::MoveLayer::Floor);
  if (!curAtkTarget) return;
  // Losing the target costs this shot; a new one is sought at the next tick.
  if (curAtkTarget->IsDead || (curAtkTarget->ActorPosCache - Position()).Length() > ShootRadius) {
    curAtkTarget = {};
    return;
  }
  // An angle of 30 turns the shot by -15 to 15 degrees from the flight direction.
  const Vec2 direction =
      Utils::Math::VecRotateRoundDir(Dir, Utils::Fight().Range(-shootAngle / 2, shootAngle / 2));
  weapon->Emit<Ballistic>(weapon->ResOtherName(), Position(), [direction, gun = weapon](auto& bullet) {
    bullet.InitData(*gun, direction, false);
  });
}
