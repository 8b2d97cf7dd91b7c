/*
 * Carries out commands that change the running battle at once, by writing to the live hero, camera
 * and spawner. The three hero commands ask Allowed first. A weapon slot setting is stored here and
 * then passed on to the hero's weapons, if there is a hero.
 */
#include "battle/scene/battle_cheats.h"

#include "battle/scene/scene_camera.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "framework/build_settings.h"

namespace {

constexpr float kFarCameraSize = 9.3f;

// False once the battle is over or while there is no hero, so code behind it may use controlHero
// without a check of its own.
bool Allowed() { return App::State<BuildSettings>().GM && !TheBattle().GameOver && TheBattle().controlHero; }

void ApplySlots() {
  if (Hero* hero = TheBattle().controlHero.Get()) hero->UpdateEquipWeaponSlotState();
}

}  // namespace

void BattleCheats::TabWeaponDebug(bool isOn) {
  isCloseWeapon = isOn;
  LogInfo(std::string("weapon:") + (isOn ? "True" : "False"));
}

void BattleCheats::GM_HeroLvUp() {
  if (!Allowed()) return;
  TheBattle().controlHero->GM_AddLevel();
  TheBattle().OnHeroLvUpEvent.Raise();
}

// Raises the level-up event without adding a level: the listeners react, but the hero's level
// stays as it is.
void BattleCheats::GM_HeroGetWeapon() {
  if (Allowed()) TheBattle().OnHeroLvUpEvent.Raise();
}

void BattleCheats::GM_AddWeapon(int32_t weaponId) {
  if (Allowed()) TheBattle().controlHero->GM_AddWeapon(weaponId);
}

void BattleCheats::GM_ModifyCam(float value) {
  GM_CamModifyValue = value;
  Battle::LogicCamera()->FarOrthographicSize(kFarCameraSize);
}

void BattleCheats::GM_ChangeWeaponSlot(int32_t index, bool disable) {
  GM_WeaponSlot[index].disable = disable;
  ApplySlots();
}

void BattleCheats::GM_ChangeWeaponSlot(int32_t index, float sizeRate) {
  GM_WeaponSlot[index].sizeRate = sizeRate;
  ApplySlots();
}

void BattleCheats::GM_SpawnStop(bool stop) { TheBattle().enemiesSpawn->Stop = stop; }
