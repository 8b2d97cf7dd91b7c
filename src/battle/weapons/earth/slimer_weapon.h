#pragma once
// A fan of slimes hops towards a boss, an elite or a random enemy and crushes what lies where they land. The
// weapon grows by its levels and its five special effects: more slimes, drops that a slime bursts into, a
// shorter cooldown, critical drops and bigger slimes. Its cards do nothing but bring these, and damage.
#include "battle/weapons/hero_weapon.h"

struct SlimerData : BaseWeaponScriptableData {
  PerLevel<int32_t> Amount;
  PerLevel<float> JumpDis, JumpTime;  // of one hop
  PerLevel<int32_t> JumpCount;
  PerLevel<float> angle;  // degrees between two slimes
  DESCRIBE_MORE(BaseWeaponScriptableData, Amount, JumpDis, JumpTime, JumpCount, angle)
};

class SlimerWeapon : public HeroWeapon<SlimerData> {
 public:
  // What the special effects bring; set in the template.
  int32_t EffVal_amount = 2;
  int32_t EffVal_throwAmount = 5;
  int32_t EffVal_cooldown = 25;  // percent
  float EffVal_size = 1.25f;

  int32_t ThrowAmount = 0;  // drops of a slime
  bool ThrowCrit = false;

  float JumpDis() const { return data->JumpDis[_level]; }
  float JumpTime() const { return data->JumpTime[_level]; }
  int32_t JumpCount() const { return data->JumpCount[_level]; }
  bool CardHelps(int32_t type) const override;
  WeaponType GetWeaponType() const override { return WeaponType::Slimer; }

 protected:
  void OnLevel() override { _amount = data->Amount[_level]; }
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Fire() override;

  void SpecialEffect1() override { EffectAmount = EffVal_amount; }
  void SpecialEffect2() override { ThrowAmount = EffVal_throwAmount; }
  void SpecialEffect3() override;
  void SpecialEffect4() override { ThrowCrit = true; }
  void SpecialEffect5() override { Effect_rangeModify = EffVal_size; }

 private:
  bool hastened_ = false;
  DESCRIBE_MORE(HeroWeapon<SlimerData>, EffVal_amount, EffVal_throwAmount, EffVal_cooldown, EffVal_size)
};
