#pragma once
// The shop tab's section of one-time packs that the main line unlocks. It shows one at a time, and hides
// itself when none is left.
#include "ui/screens/shop/pack_cells.h"

class ChapterGift : public GameComponent {
 public:
  void UpdateChapterGiftList();
  void OnClickLeftBtn() { TurnPage(-1); }
  void OnClickRightBtn() { TurnPage(1); }

  Ref<ShopPackPrefab> pack;
  Ref<Object> LeftBtn, RighrBtn;
  DESCRIBE(pack, LeftBtn, RighrBtn)
  ACTIONS(OnClickLeftBtn, OnClickRightBtn)

 private:
  void TurnPage(int direction);
  void ShowCurrent();

  std::vector<const DRShop*> giftlist;
  int curindex = 0;
  bool sendMD = false;  // analytics has heard of the first list
};
