#pragma once
// A passive weapon in a list: its icon and stars. Also the equipment effects that it has unlocked, and the
// weapons that it combines from.
#include "ui/framework/osa_base_item.h"
#include "ui/widgets/stars.h"
#include "util/table.h"

class PassiveWeapon;
struct DREquipmentEff;
struct DRWeapon;

class PassvieEquipEffItemPrefab : public GameComponent {
 public:
  void SetData(const PassiveWeapon& weapon, int32_t effectId);  // hides itself for an unknown id
  void OnClickItem();

  Ref<engine::Image> Icon;
  DESCRIBE(Icon)
  ACTIONS(OnClickItem)

 private:
  Row<DRWeapon> weapon_;
  int32_t level_ = 0;
  Row<DREquipmentEff> eff_;
};

// Hides itself unless the hero of the running battle holds this passive weapon.
class PassvieEquipEffPrefab : public GameComponent {
 public:
  void SetData(Row<DRWeapon> table);
  void SetNextData(Row<DRWeapon> table, int32_t nextLevel);  // also what that level unlocks

  std::vector<Ref<PassvieEquipEffItemPrefab>> EffItems;
  DESCRIBE(EffItems)
};

// ---- Unused: no screen of the game shows these two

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

// ---- The icon and stars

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
  Ref<PassvieEquipEffPrefab> EuipEffContrl;  // null outside of the pause page
  DESCRIBE(Icon, start, EuipEffContrl)
  ACTIONS(OnClickItem)
};
