// The skill of a wall skin: a swarm of bats flies up the field whenever its button has filled.
#include "battle/battle.h"
#include "battle/scene/happenings.h"
#include "battle/ui/ui_battle.h"
#include "battle/units/wall.h"
#include "battle/weapons/wall/rolling_wood.h"
#include "battle/weapons/wall/wall_base_weapon.h"
#include "tables/skill_tables.h"

struct BatDmgData : BaseWeaponScriptableData {
  int32_t BatAmountRow = 3;
  std::vector<Vec2> points;  // where the bats start
  DESCRIBE_MORE(BaseWeaponScriptableData, BatAmountRow, points)
};
REGISTER(BatDmgData);

class BatDmgWeapon : public WallWeapon<BatDmgData> {
 public:
  void OnWallSkill(const DRWallSkill&, const DRSkillValue& value) override {
    BatDmgValue = OfWallDamage(value.Param2);
    BatCD = value.Param3;
  }

 protected:
  void UpdateWeapon() override {
    if (weaponActor != WeaponActorType::Wall) return;
    UpdateCurCooldown(CurCooldownType::Up);
    UIBattle::UpdateWallSkinSkillCD(_curCooldown, BatCD);
    if (_curCooldown < BatCD) return;
    _curCooldown = 0;
    TheBattle().wall->ManualTriggerWeapon(WallSkillTriggerType::Attacked, ID());
  }
  void Emitter() override {
    Report(Happening::WallWeapon, ID());
    RollingWood::Send(*this, data->points, data->BatAmountRow, BatDmgValue, false);
  }

 private:
  int32_t BatDmgValue = 0;
  float BatCD = 40;
  DESCRIBE_MORE(WallWeapon<BatDmgData>)
};
REGISTER(BatDmgWeapon);
