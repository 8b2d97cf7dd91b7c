#include "ui/screens/heroes/weapon_numbers.h"

#include "battle/units/equip_skill_data.h"
#include "battle/units/passive_additions.h"
#include "battle/weapons/weapon_data.h"
#include "battle/weapons/weapon_types.h"
#include "data/equipment/gems.h"
#include "data/handbook/handbooks.h"
#include "data/heroes/fight_bonuses.h"
#include "data/heroes/hero_actions.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "engine/core/text.h"
#include "framework/skill_ids.h"
#include "tables/hero_tables.h"
#include "tables/weapon_tables.h"
#include "util/text.h"

using enum BaseWeaponUIAttrType;
using Utils::String::HasDecimal;
using Utils::String::PreserveDecimal;

namespace {

constexpr float kShownPerUnit = 100;  // of distances

bool IsDamage(BaseWeaponUIAttrType type) {
  return type == Damage || type == RangeDamage || type == DurationDamage;
}

// `grown` is a share of the weapon's own number, but a plain amount for what is counted.
WeaponNumber NumberAt(const BaseWeaponUIAttr& attr, float attack, float grown) {
  if (IsDamage(attr.type)) return {attr.type, attr.value * attack, attr.value * attack * grown};
  if (attr.type == DamageTimes || attr.type == PassTimes || attr.type == JumpTimes)
    return {attr.type, attr.value, grown};
  const bool distance = attr.type == DamageDistance || attr.type == AttackRange;
  const float base = attr.value * (distance ? kShownPerUnit : 1);
  return {attr.type, base, base * grown};
}

WeaponNumber Times(const WeaponNumber& number, float factor) {
  return {number.type, number.base * factor, number.added * factor};
}

WeaponNumber WithElement(const WeaponNumber& hit, const SharedPower& shared) {
  const float raised = (hit.Value() + shared.elementFlat) * (1 + shared.elementShare);
  return {hit.type, hit.base, raised - hit.base};
}

std::vector<WeaponNumber> NumbersAt(const DRRole& role, int32_t level, const SharedPower& shared,
                                    const BaseWeaponAttrForUIData& weapon) {
  const float attack = float(AttackInFight(role, level, shared.attack, shared.bonus)) * role.Coefficient;
  const auto grown = Utils::Actor::CalcBaseDataAttr(role, level, shared.skin, shared.gems);
  std::vector<WeaponNumber> numbers;
  std::optional<WeaponNumber> hit;  // the first damage
  for (const BaseWeaponUIAttr& attr : weapon.attrs) {
    if (!attr.isShowUI) continue;
    WeaponNumber& number = numbers.emplace_back(NumberAt(attr, attack, grown.Get(attr.type)));
    if (hit && attr.type == DurationDamage) {  // what follows a hit is a share of it
      number = Times(*hit, attr.value + grown.Get(attr.type));
      number.type = attr.type;
    }
    if (!hit && IsDamage(attr.type)) hit = number = Times(number, 1 + shared.stars);
    if (IsDamage(attr.type)) number = WithElement(number, shared);
  }
  return numbers;
}

}  // namespace

int WeaponNumber::Decimals() const { return type == CD ? 2 : 1; }  // a level makes some 0.05 s

std::string WeaponNumber::Format(float number) const {
  const bool whole = type != CD && !HasDecimal(PreserveDecimal(number, Decimals()));
  return engine::ToText(number, whole ? 0 : Decimals());
}

std::string WeaponNumber::FormatGain(float from, float to) const {
  return Format(float(PreserveDecimal(to, Decimals()) - PreserveDecimal(from, Decimals())));
}

SharedPower PowerOf(const DRRole& role) {
  const auto stars = Global<Handbooks>().StarsOfWeapons();
  const auto weapon = Utils::Table::Load<DRWeapon>(MainWeaponOf(role));
  const ElementBonus* element = weapon && !weapon->WeaponAttribute.empty()
                                    ? ElementBonusOf(WeaponAttributeType(weapon->WeaponAttribute.front()))
                                    : nullptr;
  return {Global<Heroes>().heroModel->Atk(),
          GetFightBonuses().Total(Const::SkillType::DmgUp),
          Global<Heroes>().GetRoleSkin(&role),
          Handbooks::BonusOf(stars, MainWeaponOf(role), int32_t(PassiveType::DamageUp)) / 100,
          Global<Gems>().GetSkillsOfHero(role.Id),
          element ? Utils::Game::AttributeOfEachHero(element->flat) : 0,
          element ? Utils::Game::AttributeOfEachHero(element->share) : 0};
}

std::vector<WeaponNumber> WeaponNumbersOf(const DRRole& role, int32_t level, const SharedPower& shared,
                                          const BaseWeaponAttrForUIData& weapon) {
  std::vector<WeaponNumber> numbers = NumbersAt(role, level, shared, weapon);
  if (!HeroLevelUpPrice(role, level)) return numbers;
  const auto after = NumbersAt(role, level + 1, shared, weapon);
  for (size_t i = 0; i < numbers.size(); ++i) numbers[i].next = after[i].Value() - numbers[i].Value();
  return numbers;
}
