/*
 * Runs a stay as one coroutine: entrance effect, a wait, placement, then shots with a pause
 * between them until the salvo is spent. Leaving raises departures_, which the coroutine compares
 * with its own copy after each wait. A missile gets just enough flight time to reach its aim
 * point, and how it ends decides whether it blasts.
 */
#include "battle/weapons/machines/missile_weapon.h"

#include "battle/allies/war_machine.h"
#include "battle/effects/effect.h"
#include "battle/scene/targets.h"
#include "util/random.h"

REGISTER(MissileWeapon);
REGISTER(MissileBullet);

namespace {

namespace Skill = Const::SkillType;

constexpr Vec2 kStand{0, 5};
constexpr Vec2 kFirstAim{0, 12};  // while there is no enemy
constexpr float kEntranceSeconds = 0.9f;
constexpr float kAimScatter = 0.5f;

}  // namespace

void MissileWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::Pet_ArtilleryDmgUp:
      dmgParam += p[1];
      break;
    case Skill::Pet_ArtilleryRangeUp:
      eff_explodeRange += p[1];
      break;
    case Skill::Pet_ArtilleryAmountUp:
      EffectAmount += p.n(1);
      break;
  }
}

void MissileWeapon::SetRuChang() {
  fired_ = 0;
  Spawn(EnterAndFire());
}

Task<> MissileWeapon::EnterAndFire() {
  // If the machine leaves and comes back during a wait, the number differs, so the old coroutine
  // can't fire into the new stay.
  const uint32_t stay = departures_;
  PlayEffect(ruchang_res, {.at = kStand});
  co_await Delay(kEntranceSeconds);
  if (stay != departures_) co_return;
  pet().SetPosition(kStand);
  Vec2 aim = kFirstAim;
  while (fired_ < Amount() && stay == departures_) {
    // Without an enemy the last aim is kept, so the salvo goes on at the old spot.
    if (const IAtkable* enemy = InBattle<Targets>().GetNearestEnemyIgnoreState(AttackType(), damage()))
      aim = Utils::RandomCirclePos(kAimScatter, enemy->ActorPosCache);
    move_dir.x = aim.x;
    Shoot(aim);
    ++fired_;
    PlayLoop("atk");
    co_await Delay(interval);
  }
  if (stay == departures_) PlayLoop("idle");
}

void MissileWeapon::Shoot(Vec2 target) {
  PlayEmitSound();
  Emit<MissileBullet>(ResName(), Position(),
                      [this, target](MissileBullet& missile) { missile.InitData(*this, target); });
}

void MissileWeapon::SetLiChang() {
  ++departures_;
  PlayEffect(lichang_res, {.at = pet().WPosition()});
  Park();
}

void MissileBullet::InitData(BaseWeapon& weapon, Vec2 target) {
  const Vec2 to_target = target - Position();
  Launch(weapon, to_target.Normalized(), {.hits = Pierce::Count(std::max(weapon.Passthrough(), 1))});
  // A target 12 away at speed 8 gives 1.5 seconds. DestoryThis relies on this: only a time below
  // zero means that the missile has arrived.
  duration = to_target.Length() / speed();
}

void MissileBullet::DestoryThis() {
  if (IsInit && duration < 0) Blast(Position(), parent->ExplodeRange(), damage);
  Finish();
}
