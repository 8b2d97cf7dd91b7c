#pragma once
// The icon of a cost item with the number that the player owns. It follows the bag; a tap explains the item.
#include "ui/framework/screen.h"

struct DRShop;

class BtnShowItemInfo : public GameComponent {
 public:
  void SetData(const DRShop& table);  // its ticket; hides itself when the row takes none
  void SetData(int32_t itemId);
  void OnClickItem();

  Ref<Label> ItemNum;
  Ref<Image> ItemIcon;
  int32_t itemKey = 0;  // a template may set it
  DESCRIBE(ItemNum, ItemIcon, itemKey)
  ACTIONS(OnClickItem)

 private:
  void CpnAwake() override;
  void UpdateCount();
};
