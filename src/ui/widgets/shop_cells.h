#pragma once
// List cells of offers: the goods of an activity shop, and one choice among gift packs.
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/widgets/model_holder.h"
#include "util/shared.h"

struct DRLimitGift;
namespace proto::shop {
class CommonShopGoodsInfo;
}

struct HeroTowerShopModel {
  Shared<const proto::shop::CommonShopGoodsInfo> goods;
  Action<const proto::shop::CommonShopGoodsInfo&> CostEvent;  // the page opens its VoidShopCost
};

class HeroTowerShopPrefab : public OSAItem<HeroTowerShopModel> {
 public:
  void UpdateViews() override;
  void OnCostBtn();

  Ref<ItemCommonPrefab> item;
  Ref<engine::Label> itemName, remainTimes, price;
  Ref<UILogicButton> buy;                // grey once sold out
  Ref<engine::Image> bgImg, icon;        // icon: of the currency
  std::vector<engine::Sprite> bgSprite;  // by quality - 1
  DESCRIBE(item, itemName, remainTimes, price, buy, bgImg, icon, bgSprite)
  ACTIONS(OnCostBtn)
};

// Unused: no screen of the game shows this cell.
struct OptionalPacksPrafabModel {
  Row<DRLimitGift> gift{};  // either a pack
  Row<DRRole> role{};       // or a hero
  Action<int32_t> OnSelect;
  int32_t index = 0;
};

class OptionalPacksPrafab : public OSAItem<OptionalPacksPrafabModel> {
 public:
  void SetData(Row<DRLimitGift> gift, int32_t index, Action<int32_t> action) {
    SetModel({gift, {}, action, index});
  }
  void SetRoleData(Row<DRRole> role, int32_t index, Action<int32_t> action) {
    SetModel({{}, role, action, index});
  }
  void UpdateViews() override;
  void UpdateHighlight(bool lit);
  void OnCheckBtn();
  void OnSelectBtn() { data->OnSelect(data->index); }

  Ref<engine::Label> giftname;
  Ref<engine::Image> icon;
  Ref<Object> highlight;
  Ref<CreateUIPet> root;
  DESCRIBE(giftname, icon, highlight, root)
  ACTIONS(OnCheckBtn, OnSelectBtn)

 private:
  IntList Contents() const;
};
