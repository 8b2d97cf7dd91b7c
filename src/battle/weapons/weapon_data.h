#pragma once
// What designers write into a weapon's template: its data asset, the numbers on its panel and its skins.
// Data assets are shared by all copies of a weapon, so code only ever sees them as constants.
#include <algorithm>

#include "battle/weapons/weapon_types.h"
#include "framework/base.h"

// A number for each level of a weapon: "1;1.2;1.5". The last one also counts for all higher levels, so a
// single number stands for every level.
template <class T>
struct PerLevel {
  std::vector<T> values;

  T operator[](int32_t level) const {
    return values.empty() ? T() : values[std::min(size_t(std::max(level, 0)), values.size() - 1)];
  }
  void FromText(std::string_view text) { values = engine::FromText<std::vector<T>>(text); }
  std::string ToText() const { return engine::WriteText(engine::TypeOf<std::vector<T>>(), &values); }
};

// Base of the data asset of every weapon and enemy skill.
struct BaseWeaponScriptableData : Component {
  // Special effects that are on from the start.
  bool SpecialEffect1 = false, SpecialEffect2 = false, SpecialEffect3 = false, SpecialEffect4 = false,
       SpecialEffect5 = false;
  PerLevel<float> DmgParams;  // factor on the owner's attack
  PerLevel<float> CoolDown;
  PerLevel<float> UseTime;   // seconds added to every cooldown; no bonus shortens them
  PerLevel<float> Duration;  // lifetime of a projectile or an area
  PerLevel<float> Range;     // its diameter
  PerLevel<float> Speed;
  float DmgDealyTime = 0.5f;  // enemy skills: seconds from the start of the attack animation to the launch
  bool IsPlayAtkAni = true;
  DESCRIBE(SpecialEffect1, SpecialEffect2, SpecialEffect3, SpecialEffect4, SpecialEffect5, DmgParams,
           CoolDown, UseTime, Duration, Range, Speed, DmgDealyTime, IsPlayAtkAni)
};

// The asset of weapons that fire a number of shots one after another. Most kinds need no other.
struct VolleyData : BaseWeaponScriptableData {
  PerLevel<int32_t> Amount;       // shots of one launch
  PerLevel<float> Intervals;      // seconds between two shots
  PerLevel<int32_t> PassThrough;  // enemies that a shot flies through
  float DmgInterval = 0;          // seconds between two hits of a beam or an area
  float ExplodeFactor = 1;
  float ExplodeRange = 2;  // diameter
  DESCRIBE_MORE(BaseWeaponScriptableData, Amount, Intervals, PassThrough, DmgInterval, ExplodeFactor,
                ExplodeRange)
};

struct BaseWeaponUIAttr {
  BaseWeaponUIAttrType type = BaseWeaponUIAttrType::Undef;
  float value = 0;
  bool isShowUI = true;
};

// The numbers on a weapon's panel. They replace those of the data asset, so the panel is always right. Only
// damage that the asset gives for each level of the weapon stays; the panel names that of the first.
// Written "Damage:1.5;CD:2;~PassTimes:1", where ~ hides a number from the panel.
struct BaseWeaponAttrForUIData {
  std::vector<BaseWeaponUIAttr> attrs;

  // The first record of a type. Without one the value is 0 and the result false.
  bool GetValueByType(BaseWeaponUIAttrType type, float& value) const;
  // Overwrites a field if there is such a record. Integer fields are truncated.
  template <class T>
  void Get(BaseWeaponUIAttrType type, T& field) const {
    if (float value = 0; GetValueByType(type, value)) field = T(value);
  }
  void FromText(std::string_view text);
  std::string ToText() const;
};

// The projectile templates that go with a hero's skin.
struct WeaponEffectSkin {
  int32_t SkinID = 0;  // RoleSkin.SkinEffect
  std::string mainRes, otherRes;
  StringList EffectRes;
  DESCRIBE(SkinID, mainRes, otherRes, EffectRes)
};
