// A tower that the heroes' shots light, or the hero by standing near it for a while. It then fires a weapon
// of its own until its time is up.
#include "battle/level_events/base_level_event.h"
#include "battle/scene/happenings.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/units/slider_2d.h"
#include "battle/weapons/base_weapon.h"
#include "tables/level_tables.h"
#include "util/scene_objects.h"

class EventSkillTower : public BaseLevelEvent {
 public:
  Ref<EquipWeaponsControler> weaponCtrl;
  Ref<Slider2D> repairBar, actonBar;  // its progress towards the start · its time left
  float reach = 2;                    // of the hero who lights it

  float ActiveTime() const override { return normalState ? curTime : 0; }
  void Activate(float seconds) override {
    Withdraw();
    SetState(true, seconds);
    if (!curWeapon) return;
    curWeapon->Disable = false;
    curWeapon->StartCooldown();
  }
  void CustomUpdate(float elapsed) override {
    if (!tableData) return;
    if (normalState)
      RunDown(elapsed);
    else if (TheBattle().CheckHeroVaild())
      WaitForHero(elapsed);
  }

 private:
  bool Init() override {
    SetState(false, 0);
    weaponCtrl->ClearEquipWeapon();
    const auto arrived = [this](BaseWeapon* weapon) {
      curWeapon = weapon;
      if (!weapon) return;
      weapon->Disable = !normalState;
      weapon->PassiveAddition = false;
      if (normalState) weapon->StartCooldown();
    };
    weaponCtrl->SetEquipWeapon(tableData->WeaponID, tableData->WeaponLevel - 1,
                               {.type = WeaponActorType::Tower}, arrived);
    return true;
  }
  void Open() override { ProcessEvent(); }

  void SetState(bool active, float time) {
    normalState = active;
    curTime = time;
    Utils::SetObjActive(repairBar, false);
    Utils::SetObjActive(actonBar, active);
  }

  // Away from it the progress runs back.
  void WaitForHero(float elapsed) {
    const Vec2 to_hero = TheBattle().controlHero->object().Position() - object().Position();
    const bool near = to_hero.Length() <= reach;
    curTime = std::max(0.0f, curTime + (near ? elapsed : -elapsed));
    Utils::SetObjActive(repairBar, curTime > 0);
    repairBar->SetState(curTime, tableData->Times);
    if (near && curTime >= tableData->Times) ProcessEvent();
  }

  void ProcessEvent() override {
    if (normalState) return;
    Report(Happening::FieldEvent, tableData->Id);
    Activate(tableData->Life);
  }

  void RunDown(float elapsed) {
    curTime -= elapsed;
    actonBar->SetState(curTime, tableData->Life);
    if (curTime > 0) return;
    weaponCtrl->ClearEquipWeapon();
    DestoryDropObj();
  }

  bool normalState = false;  // it has been started
  float curTime = 0;
  Ref<BaseWeapon> curWeapon;
  DESCRIBE_MORE(BaseLevelEvent, weaponCtrl, repairBar, actonBar, reach)
};
REGISTER(EventSkillTower);
