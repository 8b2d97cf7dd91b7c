#pragma once
// The bubble above a talent's icon: what it gives, what it costs, and the buttons that buy it.
#include "data/talents/talents.h"
#include "ui/screens/talents/talent_cell.h"

class CostMaterialCommon;

class TalentInfo : public ComponentBase {
 public:
  void InitInfo(const TalentIcon& icon);  // fills and opens it
  void OnCloseWindom();
  void OnClickUnlockBtn() { OnClickUnlock(icon_.key ? TalentPurchase::KeyTalent : TalentPurchase::WithGold); }
  void OnClickAdUnlockBtn();  // pays with materials

  Action<TalentPurchase> OnClickUnlock;

  Ref<Label> talentName, talentDesc, costNum, condition;
  Ref<Image> btnIcon;
  Ref<Object> Bg, btn, adBtn;  // the bubble, its row of buttons, the material button
  Ref<CostMaterialCommon> costCommon;
  float InterTime = 0.05f;  // seconds to open or close
  DESCRIBE(talentName, talentDesc, costNum, condition, btnIcon, Bg, btn, adBtn, costCommon, InterTime)
  ACTIONS(OnClickUnlockBtn, OnClickAdUnlockBtn)

 private:
  void ShowPrices();
  void ShowCondition();

  TalentIcon icon_;
};
