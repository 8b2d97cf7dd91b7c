#include "ui/screens/heroes/weapon_numbers.h"

#include "battle/weapons/weapon_data.h"
#include "data/heroes/hero_values.h"
#include "engine/core/text.h"
#include "tables/hero_tables.h"
#include "util/text.h"

using enum BaseWeaponUIAttrType;

namespace {

constexpr float kShownPerUnit = 100;  // of distances

// `grown` and `gain` are shares of the base value, but plain amounts for what is counted.
WeaponNumber NumberOf(const BaseWeaponUIAttr& attr, float attack, float grown, float gain) {
  switch (attr.type) {
    case Damage:
    case RangeDamage:
    case DurationDamage: {
      const float base = attr.value * attack;
      return {attr.type, base, base * grown, base * gain};
    }
    case DamageTimes:
    case PassTimes:
    case JumpTimes:
      return {attr.type, attr.value, grown, gain};
    default: {
      const bool distance = attr.type == DamageDistance || attr.type == AttackRange;
      const float base = attr.value * (distance ? kShownPerUnit : 1);
      return {attr.type, base, base * grown, base * (1 + grown) * gain};
    }
  }
}

}  // namespace

std::string WeaponNumber::Format(float number) const {
  const bool decimal = type == CD || Utils::String::HasDecimal(Utils::String::PreserveDecimal(number, 1));
  return engine::ToText(number, decimal ? 1 : 0);
}

std::vector<WeaponNumber> WeaponNumbersOf(const DRRole& role, int32_t level, int32_t playerAtk,
                                          const BaseWeaponAttrForUIData& weapon) {
  const int32_t atk = Utils::Game::GetActorLevelData(role.BaseAtk + float(playerAtk), role.GrowAtk, level);
  const auto now = Utils::Actor::CalcBaseDataAttr(role, level);
  const auto next = Utils::Actor::CalcBaseDataAttr(role, level + 1);
  std::vector<WeaponNumber> numbers;
  for (const BaseWeaponUIAttr& attr : weapon.attrs) {
    const float grown = now.Get(attr.type);
    if (attr.isShowUI)
      numbers.push_back(NumberOf(attr, float(atk) * role.Coefficient, grown, next.Get(attr.type) - grown));
  }
  return numbers;
}
