/*
 * Throws bombs and follows each through flight, landing and explosion. The skill passes its asset
 * to the bomb, and the bomb passes it on to the explosion, so the later stages read their settings
 * without the skill. DestoryThis() is the landing and CreateExplode() the end of a bomb; isDestory
 * marks the time between them, when fuse_ runs.
 */
#include "battle/enemy_skills/enemy_bomb.h"

#include "battle/actors/actor_base.h"
#include "battle/enemy_skills/enemy_trap.h"

REGISTER(EnemyBombData);
REGISTER(EnemyBombWeapon);
REGISTER(EnemyBomb);
REGISTER(EnemyBombExplode);

// ---- The skill

void EnemyBombWeapon::Shoot(float skillTime) {
  EnemyBaseWeapon::Shoot(skillTime);
  SyncDamage();
  if (!CanEmitter()) return;
  // Without a distance the aim hardly matters, so a missing goal becomes a zero direction and the
  // bomb is dropped all the same. A thrown fan needs a goal or a fixed direction.
  if (Distance() > 0)
    ManualEmitter(Position());
  else
    CreatBomb(AimFrom(Position()).value_or(Vec2()));
}

void EnemyBombWeapon::ManualEmitter(Vec2 position) {
  const std::optional<Vec2> aim = AimFrom(position);
  if (aim && CanEmitter()) Spawn(FireFan({*data, *aim}, [this](Vec2 direction) { CreatBomb(direction); }));
}

void EnemyBombWeapon::CreatBomb(Vec2 direction) {
  Emit<EnemyBomb>(ResName(), Position(),
                  [this, direction](EnemyBomb& bomb) { bomb.InitData(*this, direction); });
}

// ---- The bomb

void EnemyBomb::InitData(EnemyBombWeapon& skill, Vec2 direction) {
  Begin(skill);
  SetActorType(false);
  ebData = skill.data;
  _localDirection = direction;
  destroyDistance = skill.Distance();
  // The goal is measured once, at the throw. With a reach of 6 and a goal 4 away, the bombs on the
  // outer lines fly 4 as well.
  if (const std::optional<Vec2> goal = skill.Goal())  // it never flies past that
    destroyDistance = std::min(destroyDistance, (*goal - Position()).Length());
  isDestory = false;
  const bool turns = ebData->reachDistance > 0 && !ebData->FixedSelfAngle;
  object().SetAngle(turns ? engine::AngleOf(direction) : 0);
}

void EnemyBomb::LateStep(float seconds) {
  if (isDestory) {
    fuse_ -= seconds;
    if (fuse_ <= 0) CreateExplode();
    return;
  }
  const float step = speed() * seconds;
  // The way is used up before the move, and the step that ends it is not taken: with 1 to go and
  // steps of 0.3, the bomb lands after 0.9.
  destroyDistance -= step;
  if (destroyDistance <= 0) return DestoryThis();
  object().SetPosition(Position() + _localDirection * step);
}

void EnemyBomb::DestoryThis() {
  // The exchange lets a bomb land once, whoever calls this, so the fuse cannot be restarted.
  if (!IsInit || std::exchange(isDestory, true)) return;
  fuse_ = ebData->DelayBomb;
  if (fuse_ <= 0) CreateExplode();
}

void EnemyBomb::CreateExplode() {
  // The explosion is made first, while the bomb can still tell its position and source. It gets
  // its own copy of the asset reference.
  SkillSource::Of(*this).Leave<EnemyBombExplode>(ebData->ExplodeRes, Position(),
                                                 [data = ebData](auto& blast) { blast.InitData(data); });
  Finish();
}

// ---- The explosion

void EnemyBombExplode::InitData(const engine::Asset<EnemyBombData>& data) {
  ebData = data;
  if (modifySize) SetScale(range);
  // Both delays count from this moment: by default the damage falls at 0.15 seconds and the blast
  // goes at 1.
  CallAfter(damageTime, [this] {
    CastDamage();
    DestoryOnTrigger();
  });
  CallAfter(destoryTime, [this] { Finish(); });
}

void EnemyBombExplode::DestoryOnTrigger() {
  // Ends nothing, despite its name. If the parent is gone or is no enemy skill, the pattern is
  // left out, but the trap is still laid.
  if (auto* skill = dynamic_cast<EnemyBaseWeapon*>(parent.Get()))
    skill->FireFollowUp(ebData->triggerData, Position());
  EnemyTrap::Lay(SkillSource::Of(*this), ebData->EffectRes, Position());
}
