#pragma once
// The skill of a wall skin: its button raises thorns for a while, which hurt every enemy that attacks the
// wall. The button drains while they are up and fills again afterwards.
#include "battle/weapons/wall/wall_base_weapon.h"

class CounterInjuryWeapon : public WallWeapon<BaseWeaponScriptableData> {
 public:
  Ref<Object> thorns;  // shown while they are up; optional

  CounterInjuryWeapon() { IsHaveWeaponEntity = false; }

  void OnWallSkill(const DRWallSkill& skill, const DRSkillValue& value) override;
  void TakeEnmeyDmg(ActorBase& enemy) override;

 protected:
  void UpdateWeapon() override;
  void Emitter() override { _curDmgDuration = DmgDuration; }

 private:
  int32_t _curDmg = 0;
  float DmgDuration = 0;
  float _curDmgDuration = 0;  // seconds left
  DESCRIBE_MORE(WallWeapon<BaseWeaponScriptableData>, thorns)
  LASTS_MORE(WallBaseWeapon, _curDmgDuration)
};
