#pragma once
// Unused: no screen of the game shows it.
// List cells for the prizes of a draw: one with the number that is left, one in a frame of its quality.
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"

struct GachaAwardItemModel {
  std::pair<int32_t, int32_t> pair;  // item id and count
  int32_t remainNum = 0;
};

class GachaAwardItemPrefab : public OSAItem<GachaAwardItemModel> {
 public:
  void UpdateViews() override;

  Ref<ItemCommonPrefab> item;
  Ref<Label> remainNum;
  DESCRIBE(item, remainNum)
};

struct GachaAwardListModel {
  std::pair<int32_t, int32_t> pair;
};

class GachaAwardListPrefab : public OSAItem<GachaAwardListModel> {
 public:
  void UpdateViews() override;

  Ref<Image> frameImg;
  Ref<ItemCommonPrefab> item;
  std::vector<Sprite> frameSprite;  // by quality - 1
  DESCRIBE(frameImg, item, frameSprite)
};
