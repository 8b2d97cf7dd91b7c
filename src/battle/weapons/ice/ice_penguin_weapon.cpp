/*
 * Chooses where penguins land, drops them and makes their icicles. Fire drops the first on a
 * target that changes from shot to shot where it can, then the extra ones on random enemies.
 * Penguins read several card values through the weapon while they sit on the field, so a card can
 * change one that has already landed.
 */
#include "battle/weapons/ice/ice_penguin_weapon.h"

#include "battle/actors/atkable.h"
#include "battle/projectiles/dart.h"
#include "battle/scene/targets.h"
#include "battle/weapons/ice/ice_penguin.h"

REGISTER(IcePenguinData);
REGISTER(IcePenguinWeapon);

namespace {

namespace Skill = Const::SkillType;

constexpr float kExtraPenguinSeconds = 0.5f;
constexpr float kAnyHeight = 9999;
constexpr float kIcicleSpeed = 10;  // when the weapon has no speed

}  // namespace

void IcePenguinWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::IcePenguinDmgUp:
      dmgParam += p[1];
      break;
    case Skill::IcePenguinCDFast:
      dmgParam += p[1];
      SetCoolDown(p[2]);
      break;
    case Skill::IcePenguinFallGroundDmg:
    case Skill::IcePenguinFallDmg:
      FallGroundDmgParam += p[1];
      break;
    case Skill::IcePenguinExtraShoot:
      _IcePenguinExShootAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::IcePenguinIceMistExpansion:
      IceMistRange += p[1];
      break;
    case Skill::IcePenguinIcicleShoot:
    case Skill::IcePenguinIcicleShootAndRange:
      IsShootIcicle = true;
      IcicleAngle = p[1];
      IcicleInterval = p[2];
      IciclePassthroughAmount = p.n(3);
      // A factor of 0 or less counts as 1, so a card that gives none does not make harmless
      // icicles.
      IcicleDmgParam = p[5] > 0 ? p[5] : 1;
      break;
    case Skill::IcePenguinSlowSpeed:
      _buffID = data->SlowBuffID;
      break;
    case Skill::IcePenguinRotate:
      IsRotate = true;
      break;
    case Skill::IcePenguinFogDmgRate:
      FogDmgRate += p[1];
      break;
    case Skill::IcePenguinFallRange:
      FallRangeRate += p[1];
      break;
    default:
      if (GrowsUp(type, p) == Attr::RangeDamage) Effect_rangeModify += p[1];
      if (GrowsUp(type, p) == Attr::CD) SetCoolDown(p[1]);
  }
}

Task<> IcePenguinWeapon::Fire() {
  CreateIcePenguin(NextTarget());
  // The count is copied at the start, so a card taken during the volley waits for the next one.
  // Two extra penguins fall 0.5 and 1 second after the first.
  for (int32_t left = _IcePenguinExShootAmount; left > 0; --left) {
    co_await Delay(kExtraPenguinSeconds);
    CreateIcePenguin(RandomEnemy(damage()));
  }
}

// Another enemy than the last one, if there is another.
IAtkable* IcePenguinWeapon::NextTarget() {
  IAtkable* target = nullptr;
  if (_LastAtkable)
    target = InBattle<Targets>().GetNewNearestEnemy(_LastAtkable.Get(), AttackType(), kAnyHeight, damage());
  // Reached on the first shot and when nobody else is found; it may return the last target again.
  // If this finds nobody either, the last target stays remembered.
  if (!target) target = NearestEnemy(damage());
  if (target) _LastAtkable = target;
  return target;
}

void IcePenguinWeapon::CreateIcePenguin(const IAtkable* target) {
  // Without an enemy this drop is skipped, but the loop in Fire goes on and the next one may find
  // a target.
  if (!target) return;
  Emit<IcePenguinEffect>(ResName(), target->ActorPosCache,
                         [this](auto& penguin) { penguin.InitData(*this); });
}

void IcePenguinWeapon::IcicleShoot(Vec2 direction, Vec2 start) {
  Emit<Dart>(data->IcicleRes, start, [this, direction](Dart& icicle) {
    icicle.Launch(*this, direction,
                  {.hits = Pierce::Count(IciclePassthroughAmount), .sized = false, .jitter = true});
    // Set after Launch, so the icicle's own share stands whatever damage it was launched with.
    icicle.damage = Share(IcicleDmgParam);
    if (icicle._speed <= 0) icicle._speed = kIcicleSpeed;
  });
}
