/*
 * Cards change the fields here, and each stream reads them through its reference to the weapon
 * when it strikes, so a card also affects streams already on the field that have not yet hit. Fire
 * emits and aims the streams; a stream calls SpawnFrieMeteor for a victim it has killed.
 */
#include "battle/weapons/fire/dragon_fire_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/effects/effect.h"
#include "battle/projectiles/phases.h"
#include "battle/scene/targets.h"
#include "battle/weapons/fire/dragon_fire.h"

REGISTER(DragonFireWeapon);

namespace Skill = Const::SkillType;

void DragonFireWeapon::OnShown(const Shown& shown) {
  shown.Get(Attr::RangeDamage, weaponDmgParam);
  shown.Get(Attr::DamageDistance, _range);
}

void DragonFireWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::LightningNetDmgUp:
      dmgParam += p[1];
      break;
    case Skill::LightningNetAmount:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::LightningNetRange:
      Effect_rangeModify += p[1];
      break;
    case Skill::LightningNetDmgUpAndHitback:
      dmgParam += p[1];
      beatBackPower += p[2];
      break;
    case Skill::LightningNetDizzy:
      dmgParam += p[1];
      FireDragonDizzy = true;
      break;
    case Skill::LightningNetDmgUpAmount:
      dmgParam += p[1];
      EffectAmount += p.n(2);
      SetCoolDown(p[3]);
      break;
    case Skill::LightningNetHitFireExplode:
      // These effects assign their chance and rate instead of adding to them, so a later pick
      // replaces the earlier values.
      FireDragonHitFireExplode = true;
      FireDragonHitFireExplodeDmgRate = p[5];
      break;
    case Skill::LightningNetExplode:
      FireDragonExplodeChance = p[1];
      FireDragonExplodeDmgRate = p[5];
      break;
    case Skill::LightningNetKillTriggerMeteor:
      LightningChance = p[1];
      LightningDmgRate = p[5];
      break;
    case Skill::LightningNetCD:
      SetCoolDown(p[1]);
      break;
  }
}

Task<> DragonFireWeapon::Fire() {
  return Volley([this](int32_t shot) {
    constexpr Vec2 kMiddleOfField{0, 7};
    // Shot 0 skips the random choice. A later shot that finds no random enemy falls back on the
    // shared aim, and without any target the stream points at the middle of the field.
    const IAtkable* target = shot > 0 ? RandomEnemy(damage()) : nullptr;
    if (!target) target = aim.Unspent();
    const Vec2 point = target ? target->ActorPosCache : kMiddleOfField;
    Emit<DragonFire>(ResName(), Position(), [this, point](DragonFire& stream) {
      stream.InitData(*this);
      stream.object().PointUp(point - Position());
    });
  });
}

void DragonFireWeapon::SpawnFrieMeteor(Vec2 startPos) {
  // Worked out first because the search takes the damage, too; the bolt then deals the same
  // amount.
  const int32_t dmg = Part(LightningDmgRate);
  const LifeRef<IAtkable> target =
      InBattle<Targets>().GetNearestEnemy(startPos, AttackType(), LightningTargetRange, nullptr, dmg);
  if (!target) return;
  // The blow waits for the bolt's hit event, by which time the weapon or the target may be gone,
  // so both are checked again.
  const auto strike = [self = Ref(this), target, dmg] {
    if (self && target) target->TakeDamage(*self->owner(), dmg, self.Get(), PopTextType::None);
  };
  PlayEffect(LightningRes, {.at = target->ActorPosCache}, [strike](Effect& bolt) {
    PlayFigure(bolt.object(), "strike");
    bolt.SetHitEvent(strike);
  });
}
