#pragma once
// Switches and commands with which developers and tests steer a battle.
#include "battle/battle.h"
#include "framework/build_settings.h"

class BattleCheats {
 public:
  struct WeaponSlotState {
    bool disable = false;
    float sizeRate = 1;
  };

  bool GM_God = false;               // the wall takes no damage
  bool GM_Reselect = false;          // cards can always be refreshed
  bool GM_FixedLv = false;           // experience is ignored
  bool GM_50X = false;               // the battle runs at fifty times its speed
  float GM_CamModifyValue = 0;       // added to the camera's size
  int32_t GM_DropModifyValue = 100;  // percent of the drops that appear
  engine::OrderedMap<int32_t, WeaponSlotState> GM_WeaponSlot;
  bool isCloseWeapon = false;      // ballistic projectiles take a full step in every frame
  void TabWeaponDebug(bool isOn);  // sets it; unused: the console has no button for it

  // These need the developer flag and the test server.
  bool GM_DisableAllSkills = false;
  bool GM_IsChangeCDProgress = false;  // cooldowns are multiplied by GM_CDProgressValue
  float GM_CDProgressValue = 1;
  bool SkillsDisabled() const { return GM_DisableAllSkills && OnTestServer(); }
  float CooldownFactor() const { return GM_IsChangeCDProgress && OnTestServer() ? GM_CDProgressValue : 1; }
  static bool OnTestServer() {
    const auto& build = App::State<BuildSettings>();
    return build.GM && build.server == ServerKind::Test;
  }

  // These three need the developer flag of the start scene.
  void GM_HeroLvUp();
  void GM_HeroGetWeapon();
  void GM_AddWeapon(int32_t weaponId);

  void GM_ModifyCam(float value);
  void GM_ModifyDrop(int32_t value) { GM_DropModifyValue = value; }
  void GM_ChangeWeaponSlot(int32_t index, bool disable);
  void GM_ChangeWeaponSlot(int32_t index, float sizeRate);
  void GM_SpawnStop(bool stop);
};
