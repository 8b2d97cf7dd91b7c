/*
 * Sets up a burning barrier and moves its two flames until its time is up. OnWallSkill() stores
 * the skill's values in the weapon, Emitter() creates the effect, and InitData() copies those
 * values into it, so a later upgrade reaches only the next barrier.
 */
#include "battle/weapons/wall/fire_wall_weapon.h"

#include "battle/core/factors.h"
#include "battle/projectiles/phases.h"
#include "battle/weapons/hit_buffs.h"
#include "engine/render/animated.h"
#include "framework/skill_ids.h"
#include "tables/skill_tables.h"
#include "tables/wall_tables.h"

REGISTER(FireWallData);
REGISTER(FireWallWeapon);
REGISTER(FireWallEffect);

namespace {
constexpr float kTurningPoint = 3.5f;  // of the flames, on both sides
}  // namespace

void FireWallWeapon::OnWallSkill(const DRWallSkill& skill, const DRSkillValue& value) {
  TriggerSkillType = WallSkillTriggerType(skill.TriggerType);
  // The upgrade brings just the burn; rate and cooldown stay as the base skill set them.
  if (value.Type == Const::SkillType::WallMeatGrinderDmgUp) BurnBuffID = Trunc(value.Param5);
  if (value.Type != Const::SkillType::WallMeatGrinder) return;
  FireWallDmgRate = value.Param1;
  _cooldown = value.Param2;
  FireWallRange = data->DmgRange;
}

void FireWallWeapon::Emitter() {
  IsOpenCoolDown = true;
  Emit<FireWallEffect>(ResName(), points.at(0), [this](FireWallEffect& fire) { fire.InitData(*this); });
}

// ---- The barrier

void FireWallEffect::OnCreate() {
  DamageCollision::OnCreate();
  // Kept because the flames move; InitData() puts them back here before each run.
  OriginalPos = SpineLeft->LocalPosition();
}

void FireWallEffect::InitData(FireWallWeapon& weapon) {
  Begin(weapon, false);
  StayDamage = true;
  StayDamageInterval = weapon.data->DmgInterval;
  if (weapon.FireWallRange > 0) object().SetLocalScale({1, weapon.FireWallRange});
  damage = weapon.OfWallDamage(weapon.FireWallDmgRate);
  duration = weapon.data->Duration[0];
  _speed = weapon.data->FireWallSpeed;
  buff_ = weapon.BurnBuffID;
  heading_ = 1;
  SpineLeft->SetLocalPosition(OriginalPos);
  SpineRight->SetLocalPosition(-OriginalPos);
  for (const Ref<Object>& flame : {SpineLeft, SpineRight})
    Spawn(Phases::Play(LifeOf(*this), flame->FindBelow<engine::Animated>(), {}, duration));
}

void FireWallEffect::CustomUpdate(float seconds) {
  const Vec2 left = SpineLeft->LocalPosition() + Vec2{heading_ * speed() * seconds, 0};
  SpineLeft->SetLocalPosition(left);
  SpineRight->SetLocalPosition(-left);
  // The heading follows from the side instead of being flipped. A flame that overshoots to 3.6 and
  // is still at 3.55 after a short step keeps heading inwards, where a flip would send it out
  // again.
  if (std::abs(left.x) >= kTurningPoint) heading_ = left.x > 0 ? -1 : 1;
  duration -= seconds;
  if (duration <= 0) DestoryThis();
}

void FireWallEffect::AfterHit(IAtkable& victim, int32_t /*dmg*/) { Afflict(victim, buff_, parent.Get()); }
