#include "ui/screens/heroes/weapon_numbers.h"

#include "battle/weapons/weapon_data.h"
#include "data/heroes/hero_values.h"
#include "engine/core/text.h"
#include "tables/hero_tables.h"
#include "util/text.h"

using enum BaseWeaponUIAttrType;

namespace {

constexpr float kShownPerUnit = 100;  // of distances

// At one level. `grown` is a share of the weapon's own number, but a plain amount for what is counted.
WeaponNumber NumberAt(const BaseWeaponUIAttr& attr, float attack, float grown) {
  switch (attr.type) {
    case DamageTimes:
    case PassTimes:
    case JumpTimes:
      return {attr.type, attr.value, grown};
    case Damage:
    case RangeDamage:
    case DurationDamage:
      return {attr.type, attr.value * attack, attr.value * attack * grown};
    default: {
      const bool distance = attr.type == DamageDistance || attr.type == AttackRange;
      const float base = attr.value * (distance ? kShownPerUnit : 1);
      return {attr.type, base, base * grown};
    }
  }
}

}  // namespace

std::string WeaponNumber::Format(float number) const {
  const bool decimal = type == CD || Utils::String::HasDecimal(Utils::String::PreserveDecimal(number, 1));
  return engine::ToText(number, decimal ? 1 : 0);
}

std::vector<WeaponNumber> WeaponNumbersOf(const DRRole& role, int32_t level, const SharedPower& shared,
                                          const BaseWeaponAttrForUIData& weapon) {
  const auto at = [&](const BaseWeaponUIAttr& attr, int32_t reached) {
    const int32_t attack = AttackInFight(role, reached, shared.attack, shared.bonus);
    return NumberAt(attr, float(attack) * role.Coefficient,
                    Utils::Actor::CalcBaseDataAttr(role, reached, shared.skin).Get(attr.type));
  };
  const int32_t next = HeroLevelUpPrice(role, level) ? level + 1 : level;
  std::vector<WeaponNumber> numbers;
  for (const BaseWeaponUIAttr& attr : weapon.attrs) {
    if (!attr.isShowUI) continue;
    numbers.push_back(at(attr, level));
    numbers.back().next = at(attr, next).Value() - numbers.back().Value();
  }
  return numbers;
}
