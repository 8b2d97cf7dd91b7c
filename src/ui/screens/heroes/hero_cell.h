#pragma once
// A hero in a list: portrait, level, what he is doing, and a red dot when he can be unlocked or raised.
#include "data/heroes/heroes.h"
#include "ui/framework/screen.h"

// Give either `table`, for any hero, or `curRole`, to pick among the player's own.
struct AllRolePrefabModel {
  Row<DRRole> table{};
  Heroes::RolePtr curRole{};
  Action<int32_t> SelectRole{};  // gets `index`
  int32_t index = 0, curindex = -1;
  bool isFull = false;  // with curRole: no place is left, so idle heroes are covered
  bool isLab = false;   // with curRole: marks heroes who are busy in the lab
};

class AllRolePrefabItem : public OSAItem<AllRolePrefabModel> {
 public:
  void UpdateViews() override;
  void UpdateViewsForNormal(AllRolePrefabModel model);  // outside the Heroes tab: with his weapon, no marks
  void OnClickSelectBtn();

  Ref<Label> level, tips;
  Ref<Object> battleBk, select, mask, reddot, stopFlag, specialImage;
  Ref<Image> Frame, icon, SpeIconFrame, weaponBg, weaponIcon;
  DESCRIBE(level, tips, battleBk, select, mask, reddot, stopFlag, specialImage, Frame, icon, SpeIconFrame,
           weaponBg, weaponIcon)
  ACTIONS(OnClickSelectBtn)

 private:
  Row<DRRole> Table() const;
  std::string StatusKey(const proto::inventory::Role& hero) const;
};
