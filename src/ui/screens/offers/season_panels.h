#pragma once
// The two panels that lie in the cells of the season's list.
#include "ui/screens/offers/fund_widgets.h"

struct DRSeasonReward;

// Sells the rest of the present level for diamonds.
class SeasonInstantUnlock : public GameComponent {
 public:
  void SetData();  // shows itself, unless the last step is reached
  Task<> OnCostBtn();
  void OnCloseInstant() { Hide(); }

  Ref<Label> price, tips;
  Ref<Image> icon;
  DESCRIBE(price, tips, icon)
  ACTIONS(OnCostBtn, OnCloseInstant)

 private:
  int32_t reqDiamond = 0;
};

// The last step's chest, which fills again with each further level.
class SeasonMaxLevel : public ComponentBase {
 public:
  void SetData(const DRSeasonReward& row);
  void OnClickBoxBtn();

  Ref<Label> num, desc;
  Ref<Object> numObj;
  Ref<UIFundAward> reward;
  DESCRIBE(num, desc, numObj, reward)
  ACTIONS(OnClickBoxBtn)

 private:
  const DRSeasonReward* curtable = nullptr;
};
