#pragma once
// The panel above the achievements. Their points fill the bar of the current level, whose reward is then
// claimed plain or doubled for a video.
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"

class AchievementLevel : public GameComponent {
 public:
  void SetData();
  void OnClickItemBtn();

  Ref<Label> Level, progress, itemNum;
  Ref<ItemCommonPrefab> item;
  Ref<Image> icon;
  Ref<Slider> slider;
  Ref<Object> mask;        // covers the reward until the bar is full
  Ref<Object> ReceiveObj;  // the claim mark
  DESCRIBE(Level, progress, itemNum, item, icon, slider, mask, ReceiveObj)
  ACTIONS(OnClickItemBtn)

 private:
  Task<> IsDouble(bool doubled);
  int32_t item_id_ = 0;  // of the item reward, for its tip; 0: none
};
