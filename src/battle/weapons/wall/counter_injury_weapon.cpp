// The skill of a wall skin: its button raises thorns for a while, which hurt every enemy that attacks the
// wall. The button drains while they are up and fills again afterwards.
#include "battle/actors/actor_base.h"
#include "battle/ui/ui_battle.h"
#include "battle/weapons/wall/wall_base_weapon.h"
#include "tables/skill_tables.h"
#include "util/scene_objects.h"

class CounterInjuryWeapon : public WallWeapon<BaseWeaponScriptableData> {
 public:
  Ref<Object> thorns;  // shown while they are up; optional

  CounterInjuryWeapon() { IsHaveWeaponEntity = false; }

  void OnWallSkill(const DRWallSkill&, const DRSkillValue& value) override {
    _curDmg = OfWallDamage(value.Param1);
    DmgDuration = value.Param2;
    _cooldown = value.Param3;
    _curCooldown = RealCoolDown();
  }
  void TakeEnmeyDmg(ActorBase& enemy) override {
    if (_curDmgDuration > 0) enemy.TakeDamage(*owner(), _curDmg, this, PopTextType::None);
  }

 protected:
  void UpdateWeapon() override {
    if (weaponActor != WeaponActorType::Wall) return;
    if (_curDmgDuration > 0)
      _curDmgDuration -= Now().step;
    else
      UpdateCurCooldown(CurCooldownType::Up);
    const bool up = _curDmgDuration > 0;
    Utils::SetObjActive(thorns, up);
    if (RealCoolDown() <= 0) return;
    UIBattle::UpdateWallSkinSkillCD(up ? _curDmgDuration : _curCooldown, up ? DmgDuration : RealCoolDown());
  }
  void Emitter() override { _curDmgDuration = DmgDuration; }

 private:
  int32_t _curDmg = 0;
  float DmgDuration = 0;
  float _curDmgDuration = 0;  // seconds left
  DESCRIBE_MORE(WallWeapon<BaseWeaponScriptableData>, thorns)
};
REGISTER(CounterInjuryWeapon);
