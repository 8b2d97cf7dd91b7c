/*
 * Gathers the numbers of the tornado weapon and raises its tornadoes. OnShown(), OnEquip() and
 * OnPick() take them from panel, gems and cards. Cast() times the launch and the hero's bar, while
 * Fire() plays the gestures and starts the volley. Running tornadoes call back into the Shoot
 * methods for the great tornado, the blades and the ring.
 */
#include "battle/weapons/wind/tornado_weapon.h"

#include "battle/actors/atkable.h"
#include "battle/scene/targets.h"
#include "battle/weapons/wind/tornado_effect.h"
#include "battle/weapons/wind/wind_blade_bullet.h"

REGISTER(TornadoData);
REGISTER(TornadoWeapon);

namespace {

namespace Skill = Const::SkillType;

constexpr float kEyeShare = 0.5f;  // of a tornado's diameter
constexpr int32_t kCrowd = 10;     // enemies in whose middle the next tornado rises

}  // namespace

void TornadoWeapon::OnShown(const Shown& shown) {
  shown.Get(Attr::DamageInterval, _dmgInterval);
  // The panel gives a number of hits instead of a lifetime: 6 hits at an interval of 0.5 make 3
  // seconds. The interval must therefore be read first.
  if (float ticks = 0; shown.GetValueByType(Attr::DamageTimes, ticks)) _duration = _dmgInterval * ticks;
}

void TornadoWeapon::OnEquip() {
  dmgParam += Gem(Skill::TornadoDmgUp_Gem);
  // This gem value and the next are only stored; they count once OnPick() gets the matching card.
  // The burn chance below works without a card.
  _Gem_TornadoGatherDmgParam = Gem(Skill::TornadoGather_Gem);
  _Gem_TornadoLightningDmgParam = Gem(Skill::TornadoLightning_Gem);
  FireBuffDiffProb = Gem(Skill::TornadoFireBuff_Gem);
}

void TornadoWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::TornadoDmgUp:
      dmgParam += p[1];
      break;
    case Skill::TornadoDurationUp:
      effectExistTimeRate += p[1];
      break;
    case Skill::TornadoSpeedUp:
      speedModify += p[1];
      effectExistTimeRate += p[2];
      break;
    case Skill::TornadoTractionUp:
      tractionRate += p[1];
      break;
    case Skill::TornadoDmgRangeUp:
      Effect_rangeModify += p[1];
      break;
    case Skill::TornadoLightning:
      // Assigned, not added, so picking the card again does not pile up the gem's share.
      TornadoLightningDmgParam = p[5] + _Gem_TornadoLightningDmgParam;
      break;
    case Skill::TornadoGather:
      TornadoGatherDmgParam = p[5] + _Gem_TornadoGatherDmgParam;
      break;
    case Skill::TornadoTwoDurationDown:
      // Both cards set the same 1, so having the two does not raise EffectAmount further, though
      // their changes to time and damage both count.
      EffectAmount = 1;
      effectExistTimeRate += p[2];
      break;
    case Skill::TornadoTwoDmgDown:
      EffectAmount = 1;
      dmgParam += p[2];
      break;
    case Skill::TornadoFreeze:
      DmgFreezeProbability += p[1];
      DmgFreezeBuffID = data->FreezeBuffID;
      break;
    case Skill::TornadoCenterExtraDmg:
      // A share above 0 is what switches the eye on in TornadoEffect::TornadoDmg().
      TornadoCenterDmgRangeRate = kEyeShare;
      effectExistTimeRate += p[1];
      TornadoCenterRangeDmgParam = p[5];
      break;
    case Skill::TornadoShootMusicalNote:
      MusicalNoteAmount = data->MusicalNoteAmount;
      MusicalNoteDmgParam = p[5];
      break;
  }
}

// The hero's bar runs down while the tornadoes roam, which takes longer than his gestures in Fire().
Task<> TornadoWeapon::Cast() {
  Launch();
  // Fire() raises the tornadoes after the same gesture, so the hold starts about when they do.
  co_await Delay(AnimationLength("atk1"));
  co_await Hold(duration());
}

Task<> TornadoWeapon::Fire() {
  co_await Act("atk1");
  // Spawned, not awaited, so the later gestures play while the volley is still going on.
  Spawn(StartShoot());
  co_await Act("atk2");
  co_await Act("atk3");
  PlayLoop("idle");
}

Task<> TornadoWeapon::StartShoot() {
  // The lambda keeps `place` between shots: each later shot searches around the spot of the one
  // before.
  return Volley([this, place = Vec2()](int32_t shot) mutable {
    Targets& targets = InBattle<Targets>();
    const TargetList& crowd = shot == 0 ? targets.GetNearestEnemyList(1, AttackType(), damage())
                                        : targets.GetNearestEnemys(place, kCrowd, AttackType());
    // If a later shot finds no enemy, `place` stays and the tornado rises where the last one did.
    if (!crowd.empty())
      place = Targets::GetEnemysCenterPos(crowd);
    else if (shot == 0)
      place = GetRandomPos();  // the last one has fallen meanwhile
    Emit<TornadoEffect>(ResName(), place, [this](auto& tornado) { tornado.InitTornado(*this, true); });
  });
}

void TornadoWeapon::ShootBigTornado(Vec2 at) {
  Emit<TornadoEffect>(ResName(), at, [this](auto& tornado) { tornado.InitTornado(*this, false); });
}

void TornadoWeapon::ShootWindBlade(int32_t dmg, Vec2 direction, Vec2 start) {
  Emit<WindBladeBullet>(data->TornadoWindBladeResName, start, [=, this](WindBladeBullet& blade) {
    // The blade flies as a puppet: it hurts and pierces but has none of the wind blade weapon's
    // extras.
    blade.InitPuppetWindBlade(*this, direction, dmg, data->WindBladePassAmount);
  });
}

// The first blade flies away from the middle of the wall.
void TornadoWeapon::ShootMusicalNote(Vec2 start) {
  for (int32_t i = 0; i < MusicalNoteAmount; ++i) {
    // Eight blades stand 45 degrees apart. With an amount of 0, as before the card, the loop does
    // not run and nothing is divided by it.
    const float angle = engine::AngleOf(start) + 360 * float(i) / float(MusicalNoteAmount);
    ShootWindBlade(Share(MusicalNoteDmgParam), engine::Direction(angle), start);
  }
}
