#pragma once
// A passive weapon on the pause page and on a level-up card: its icon and stars, the equipment effects that
// it has unlocked, and the weapons that it combines from.
#include "ui/framework/osa_base_item.h"
#include "ui/widgets/stars.h"
#include "util/table.h"

struct DREquipmentEff;
struct DRWeapon;

// What the battle knows of one of the hero's passive weapons. Without a row: he has no such weapon.
struct PassiveWeaponEffects {
  Row<DRWeapon> table{};
  int32_t level = 0;
  IntList unLockEffList;
  struct Waiting {
    int32_t Level = 0, EuipEffID = 0;
  };
  std::vector<Waiting> WaitUnLockEquipEffs;
};

class PassvieEquipEffItemPrefab : public GameComponent {
 public:
  void SetData(const PassiveWeaponEffects& weapon, int32_t effectId);  // hides itself for an unknown id
  void OnClickItem();

  Ref<engine::Image> Icon;
  DESCRIBE(Icon)
  ACTIONS(OnClickItem)

 private:
  PassiveWeaponEffects weapon_;
  Row<DREquipmentEff> eff_;
};

class PassvieEquipEffPrefab : public GameComponent {
 public:
  void SetData(const PassiveWeaponEffects& weapon) { ShowEffects(weapon, weapon.unLockEffList); }
  void SetNextData(const PassiveWeaponEffects& weapon, int32_t nextLevel);  // also what that level unlocks

  std::vector<Ref<PassvieEquipEffItemPrefab>> EffItems;
  DESCRIBE(EffItems)

 private:
  void ShowEffects(const PassiveWeaponEffects& weapon, const IntList& effects);
};

class PassiveLinkWeaponItemPrefab : public GameComponent {
 public:
  void SetData(int32_t weaponId);  // hides itself for an unknown id

  Ref<engine::Image> Icon;
  DESCRIBE(Icon)
};

class PassiveLinkWeaponPrefab : public GameComponent {
 public:
  void SetData(Row<DRWeapon> weapon);

  std::vector<Ref<PassiveLinkWeaponItemPrefab>> Items;
  DESCRIBE(Items)
};

struct PassvieWeaponItemModel {
  Row<DRWeapon> table{};
  int32_t level = 0;
};

class PassvieWeaponItemPrefab : public OSAItem<PassvieWeaponItemModel> {
 public:
  void SetData(int32_t level, Row<DRWeapon> table) { SetModel({table, level}); }
  void UpdateViews() override;
  void OnClickItem();

  Ref<engine::Image> Icon;
  Ref<PassiveStar> start;
  DESCRIBE(Icon, start)
  ACTIONS(OnClickItem)
};
