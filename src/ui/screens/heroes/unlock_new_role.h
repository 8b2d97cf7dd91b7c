#pragma once
// The part of the Heroes tab that unlocks a hero for his keepsakes.
#include "ui/framework/screen.h"
#include "ui/widgets/cost_material.h"
#include "util/table.h"

struct DRRole;

class UnLockNewRole : public GameComponent {
 public:
  void SetData(Row<DRRole> table, Action<> UpdatePage, Action<> noItemCallback);
  Task<> OnClickUnLockBtn();
  void OnCloseBtn() { Hide(); }

  Ref<CostMaterialCommon> materialCommon;
  Ref<Object> reddot;
  DESCRIBE(materialCommon, reddot)
  ACTIONS(OnClickUnLockBtn, OnCloseBtn)

 private:
  Row<DRRole> curtable;
  Action<> on_unlocked_, on_short_;
};
