#pragma once
// A wall lord's card and the price of his next class, for the lords' view and its two screens.
#include "ui/framework/screen.h"
#include "util/table.h"

struct DRCityLord;

class WallLordItem : public ComponentBase {
 public:
  // The card of the lord in battle selects itself.
  void InitData(Row<DRCityLord> lord, bool IsBattle, Action<WallLordItem*> callback = {});
  void OnClickItem();
  void SetSelectNodeVisible(bool selected) { SelectNode->SetActive(selected); }
  void ShowDot();  // while the player can pay for his next class

  Row<DRCityLord> lordTable;

  Ref<Image> Icon;
  Ref<Object> SelectNode, ActiveNode, LockNode, RedNode, newFlag;
  DESCRIBE(Icon, SelectNode, ActiveNode, LockNode, RedNode, newFlag)
  ACTIONS(OnClickItem)

 private:
  Action<WallLordItem*> on_click_;
};

// An item's icon with "held/needed", green or red.
class LordCostItem : public ComponentBase {
 public:
  void SetData(int32_t CostItemID, int32_t CostNeedNum);
  void OnClickIcon();  // explains the item

  Ref<Image> ItemIcon;
  Ref<Label> ItemCost_text;
  DESCRIBE(ItemIcon, ItemCost_text)
  ACTIONS(OnClickIcon)

 private:
  int32_t item_ = 0;
};

// What the lord gains with one class.
std::string LordClassText(const DRCityLord& lord, int32_t classLevel);
