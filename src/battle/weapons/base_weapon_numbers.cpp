// The numbers of a weapon as they count in battle: level, owner, cards and equipment together.
#include "battle/actors/actor_base.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/core/factors.h"
#include "battle/scene/battle_cheats.h"
#include "battle/units/passive_additions.h"
#include "battle/weapons/base_weapon.h"
#include "framework/skill_ids.h"
#include "util/debugger.h"

namespace {

// What a cooldown becomes when the bonuses would make it negative.
constexpr float kShortestCooldown = 0.001f;
constexpr float kShortestParkourCooldown = 0.4f;

// The owner's attribute that lengthens the cooldown of weapons of an element.
constexpr std::pair<WeaponAttributeType, ActorAttribute> kElementCooldowns[] = {
    {WeaponAttributeType::Energy, ActorAttribute::EnergyCoolDown},
    {WeaponAttributeType::Ice, ActorAttribute::IceCoolDown},
    {WeaponAttributeType::Physical, ActorAttribute::PhysicalCoolDown},
    {WeaponAttributeType::Fire, ActorAttribute::FireCoolDown},
    {WeaponAttributeType::Lighting, ActorAttribute::LightingCoolDown},
    {WeaponAttributeType::Wind, ActorAttribute::WindCoolDown}};

float ElementCooldown(const ActorBase& owner, WeaponAttributeType element) {
  for (const auto& [type, attribute] : kElementCooldowns)
    if (type == element) return owner.GetBaseAttribute(attribute);
  return 0;
}

// Only a positive rate counts: 0.25 turns 8 into 10, while -0.25 leaves it at 8.
float Raised(float value, float rate) { return rate > 0 ? value * (1 + rate) : value; }

}  // namespace

int32_t BaseWeapon::damage() const {
  const ActorBase* actor = owner();
  if (!PassiveAddition || !actor) return _damage;
  // A unit's attack is the damage of the weapon that called it, so it has the bonuses already.
  const float bonus = weaponActor == WeaponActorType::Summon ? 0 : dmgParam;
  // With a factor of 1.5, an attack of 101 and a bonus of 0.25 this is 189.375, rounded up to 190.
  const int32_t current = Ceil(weaponDmgParam * float(actor->Atk()) * (1 + bonus));
  // Owners that are not heroes leave here, without passive additions or damageModify. A bullet
  // weapon scales the stored _damage, so neither the attack nor dmgParam plays a part in it.
  if (!actor->IsHero()) return BulletWeapon() ? MulCeil(actor->EnemyBulletDmgUp + 1, _damage) : current;
  // With realTimeDmg off the stored value stays, and later changes of attack or dmgParam do not
  // reach it. The passive additions and damageModify still apply on top.
  if (realTimeDmg) _damage = current;
  return Ceil(actor->GetAdditionRatio(float(_damage), PassiveType::DamageUp, ID(), 1) * damageModify);
}

int32_t BaseWeapon::origin_damage() const { return owner() ? MulCeil(weaponDmgParam, owner()->Atk()) : 0; }

// Works from the attack and not from damage(), so dmgParam and damageModify do not raise it.
int32_t BaseWeapon::ExplodeDmg() const { return OfAttack(_explodeDmgFactor, _explodeDmgParam); }

int32_t BaseWeapon::OfAttack(float factor, float bonus) const {
  return owner() ? Ceil(factor * float(owner()->Atk()) * (bonus + 1)) : 0;
}

int32_t BaseWeapon::Part(float factor, float bonus) const {
  // origin_damage() is already rounded: 1.5 times an attack of 101 counts as 152, and a factor of
  // 0.5 makes it 76.
  return Ceil(factor * float(origin_damage()) * (bonus + 1));
}

int32_t BaseWeapon::Share(float factor) const { return MulCeil(factor, damage()); }

float BaseWeapon::range() const {
  const ActorBase* actor = owner();
  if (!PassiveAddition || !actor) return _range * GM_SizeRate;
  const float base = Raised(_range, actor->GetData(ActorAttribute::BulletShapeRate));
  if (!actor->IsHero()) return base * GM_SizeRate;
  // Effect_rangeAbsolute goes in before the owner's additions are worked out, while
  // Effect_rangeModify multiplies the finished sum.
  const float added =
      actor->GetAdditionRatio(Effect_rangeAbsolute + base, PassiveType::Range, ID(), RangeRateModify);
  return added * Effect_rangeModify * GM_SizeRate;
}

float BaseWeapon::speed() const {
  if (!PassiveAddition || !HeroOwned()) return _speed * speedModify;
  const float base = Raised(_speed, owner()->GetData(ActorAttribute::BulletSpeedRate));
  return owner()->GetAdditionRatio(base, PassiveType::ProjectileSpeed, ID(), 1) * speedModify;
}

float BaseWeapon::duration() const {
  // The rate stretches only the level's own time. With _duration 4, a rate of 0.5 and
  // effectExistTime 1, a weapon not owned by the hero side gets 4 × 1.5 + 1 = 7 seconds.
  const float base = _duration * (effectExistTimeRate + 1);
  if (!HeroOwned()) return effectExistTime + base;
  return owner()->GetData(ActorAttribute::Duration) +
         owner()->GetAdditionRatio(base, PassiveType::Duration, ID(), DurationRateModify) + effectExistTime;
}

float BaseWeapon::cooldown() const {
  if (!PassiveAddition || !HeroOwned()) return _cooldown;
  const ActorBase& hero = *owner();
  // Flat seconds come off before the rate: 5 less 1 is 4, and a rate of 0.25 then leaves 3. A
  // negative CdTimeRateReduce is held at 0, so it cannot lengthen the cooldown.
  const float seconds = _cooldown - cooldownModify -
                        std::max(hero.GetBuffData(ActorAttribute::CdTimeRateReduce), 0.0f) -
                        std::max(hero.GetData(ActorAttribute::CdTimeRateReduce), 0.0f);
  // The shares are added up, not multiplied. The passive addition and cooldownModifyRate are
  // percentages, hence the 0.01. The element's attribute is subtracted, which is how it lengthens
  // the cooldown.
  const float rate = tempCooldownRate + 0.01f * hero.GetAddtionData(PassiveType::Cooldown, ID(), 1) +
                     hero.GetData(ActorAttribute::CdTimeRate) +
                     hero.buff.GetBuffData(ActorAttribute::CdTimeRate) + 0.01f * cooldownModifyRate -
                     ElementCooldown(hero, Element());
  const float result = seconds - seconds * rate;
  if (!Battle::Instance()) return result < 0 ? kShortestCooldown : result;
  const float shortest =
      TheBattle().gameMode == GameMode::Parkour ? kShortestParkourCooldown : kShortestCooldown;
  // Only a negative result is replaced: 2 seconds at a rate of 1.2 give -0.4, which becomes 0.4 in
  // Parkour and 0.001 elsewhere, before the cheat factor.
  return (result < 0 ? shortest : result) * InBattle<BattleCheats>().CooldownFactor();
}

float BaseWeapon::KnockBack() const { return Raised(_knockBack, owner() ? owner()->KnockBackRate() : 0); }

float BaseWeapon::GetGemSkillEffectValue(int32_t skillType) const {
  return ChooseSkillMgr::Instance().Bonus(skillType);
}

void BaseWeapon::RuinsAddAllHeroDmgUp() {
  constexpr int32_t kKey = Const::SkillType::Ruins_AllHeroAddDmg;
  const bool heroes = weaponActor == WeaponActorType::Hero;
  // The bonus is added to dmgParam, so a second pass would count it twice. The flag is set only
  // once the bonus exists, which leaves a later call free to add it.
  if (IsAddRuinsHeroDmgUp || !heroes || !ChooseSkillMgr::Instance().HasBonus(kKey)) return;
  IsAddRuinsHeroDmgUp = true;
  const float bonus = GetGemSkillEffectValue(kKey);
  dmgParam += bonus;
  Utils::Debugger::Log("Hero:" + OwnerName() + "废墟输出伤害:" + std::to_string(bonus));
}
