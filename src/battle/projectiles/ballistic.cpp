/*
 * Flies contact projectiles and ends them when their time, distance or reach is used up.
 * BeginFlight copies the weapon's numbers and JoinSide decides whom a shot can hit. A Ballistic
 * then alternates between full steps, which spend its life and move it, and cheap glides along the
 * velocity measured in the last full step. How often full steps come depends on a count of the
 * heroes' shots that is shared by the whole battle.
 */
#include "battle/projectiles/ballistic.h"

#include "battle/effects/effect.h"
#include "battle/projectiles/motion.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/summons.h"
#include "battle/units/wall.h"
#include "battle/weapons/base_weapon.h"
#include "framework/constants.h"

REGISTER(Ballistic);
REGISTER(BallisticByTf);

namespace {

constexpr int32_t kCrowd = 100;  // from so many on, each takes a full step in every third frame only

struct BallisticsInFlight {
  int32_t count = 0;
};

}  // namespace

// ---- BallisticBase

void BallisticBase::BeginFlight(BaseWeapon& weapon, Vec2 direction, bool fixAngle) {
  // Begin takes the life time from the weapon, and the next lines set distance and pierce. Changes
  // to these must therefore come after the set-up.
  Begin(weapon);
  destroyDistance = weapon.Distance();
  SetPierce(Pierce::Weapon());
  _localDirection = direction;
  if (!fixAngle) object().PointRight(direction);
}

void BallisticBase::SetPassthough(int32_t count, float distance) {
  SetPierce(Pierce::Count(std::max(count, 1)));
  SetDestoryByDis(distance);
}

void BallisticBase::SetDestoryByDis(float distance) {
  destroyDistance = distance;
  destoryByDistance = true;
}

void BallisticBase::JoinSide(bool heroSide) {
  // The layer and the target side must agree, so they are set together.
  object().layer = heroSide ? Const::Layer::WeaponLayer : Const::Layer::EnemyWeaponLayer;
  SetActorType(heroSide);
}

// Only one of the two budgets runs down. A distance of 10 at speed 20 lasts half a second. Each
// call spends some of it, so call it once per step.
bool BallisticBase::UsedUp(float seconds) {
  if (destoryByDistance) return (destroyDistance -= speed() * seconds) <= 0;
  return (duration -= seconds) <= 0;
}

// ---- Ballistic

void Ballistic::OnCreate() {
  BallisticBase::OnCreate();
  RandCnt = int64_t(engine::ShortName(typeid(*this)).size());  // any number that is the same for a class
}

int32_t Ballistic::BallisticTotalCount() { return InBattle<BallisticsInFlight>().count; }

void Ballistic::InitData(BaseWeapon& skill, Vec2 direction, bool fixAngle) {
  const bool hero_side = skill.owner()->GetType() == ActorType::Hero;
  const Vec2 shooter = skill.owner()->WPosition();
  reach_ = skill.tableData->AttackRange;
  summonItem = hero_side ? nullptr : InBattle<Summons>().Within(shooter, reach_);
  // Remembered apart from the reference, which may become empty in flight; OutOfReach could not
  // otherwise tell a lost summon from none.
  at_summon_ = bool(summonItem);
  if (at_summon_) direction = summonItem->WPosition() - shooter;
  BeginFlight(skill, direction.Normalized(), fixAngle);
  JoinSide(hero_side);
  // The flag lets OnEnd take back exactly what was added here, and only once.
  counted_ = hero_side;
  if (counted_) ++InBattle<BallisticsInFlight>().count;
  ElapseSecondsTotal = 0;
  velocity_ = {};
}

void Ballistic::OnEnd() {
  if (std::exchange(counted_, false)) --InBattle<BallisticsInFlight>().count;
}

float Ballistic::SpeedScale() const { return TheBattle().BulletSpeedScal; }

void Ballistic::FrameStep(float seconds) {
  if (!OpenUpdate) return;
  ElapseSecondsTotal += seconds;
  const int64_t rhythm = BallisticTotalCount() >= kCrowd ? 3 : 2;
  // Below a hundred shots, a RandCnt of 9 gives full steps in frames 10, 12 and 14; from a hundred
  // on, in 10, 13 and 16. With isCloseWeapon set, each frame is a full step.
  if (!InBattle<BattleCheats>().isCloseWeapon && (RandCnt + Now().frame) % rhythm != 1)
    return Glide(velocity_ * ElapseSecondsTotal);
  // Takes back the glide, so that the step starts from the true position and the velocity is
  // measured from there.
  Glide({});
  const float gathered = std::exchange(ElapseSecondsTotal, 0.0f);
  const Vec2 before = object().LocalPosition();
  CustomUpdate(gathered);
  // The time is above 0, because Update skips frames with a step of 0.
  velocity_ = (object().LocalPosition() - before) / gathered;
}

void Ballistic::CustomUpdate(float seconds) {
  if (CheckDestory(seconds)) return;
  if (OutOfReach()) return DestoryThis();
  ProcessUpdateCustom(seconds);
  // ProcessUpdateCustom may have ended the shot, which clears OpenUpdate; it must not be moved
  // after that.
  if (OpenUpdate) object().SetLocalPosition(object().LocalPosition() + _localDirection * (speed() * seconds));
}

bool Ballistic::OutOfReach() const {
  // A shot at a summon ends with its target instead of flying on to the wall.
  if (at_summon_ && (!summonItem || summonItem->IsDead)) return true;
  const Ref<Wall>& wall = TheBattle().wall;
  // With a reach of 12 and the wall at y -5, a shot ends above y 7. The limit is lifted while
  // there are summons or no wall.
  return wall && InBattle<Summons>().AllSummons.empty() && Position().y - wall->WPosition().y > reach_;
}

bool Ballistic::CheckDestory(float seconds) {
  if (!UsedUp(seconds)) return false;
  DestoryThis();
  return true;
}

void Ballistic::ClearSelf() {
  // The effect comes first, while the position is still that of this shot.
  PlayEffect(HitEffectRes, {.at = Position()});
  DestoryThis();
}

// ---- BallisticByTf

void BallisticByTf::InitBallisticData(BaseWeapon& skill, Vec2 direction, bool fixAngle) {
  fixDir = fixAngle;
  ballisticType = BallisticType::Normal;
  BeginFlight(skill, direction, fixAngle);
}

void BallisticByTf::SetActorType(ActorType ownerType) { JoinSide(ownerType == ActorType::Hero); }

void BallisticByTf::SetMotionWaveType(float speed, float waveSpeed, float sidewaysSpeed) {
  ballisticType = BallisticType::Wave;
  _speed = speed;
  waveVal = 0;
  waveSpd = waveSpeed;
  waveRange = sidewaysSpeed;
}

void BallisticByTf::SetMotionCurveType(float radiusPerRadian, bool turnsClockwise) {
  ballisticType = BallisticType::Curve;
  rad = 0;
  startPos = Position();
  rotRadiusSpd = radiusPerRadian;
  clockwise = turnsClockwise;
}

void BallisticByTf::CustomUpdate(float seconds) {
  if (UsedUp(seconds)) return ClearSelf();
  ProcessUpdateCustom(seconds);
  if (ballisticType == BallisticType::Curve) {
    rad += speed() * seconds;
    return object().SetPosition(OnSpiral(startPos, rad, rotRadiusSpd, clockwise));
  }
  Vec2 velocity = _localDirection * speed();
  if (ballisticType == BallisticType::Wave) {
    waveVal += waveSpd * seconds;
    velocity = WaveVelocity(_localDirection, speed(), waveVal, waveRange);
    if (!fixDir) object().PointRight(velocity);
  }
  object().SetPosition(Position() + velocity * seconds);
}

void BallisticByTf::ClearSelf() {
  PlayerExplosionEffect(Position());
  DestoryThis();
}
