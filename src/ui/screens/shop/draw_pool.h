#pragma once
// Base of every panel that sells draws from one pool: name and picture, guarantee lines, draws left today,
// the ticket count, cost buttons and the odds page. All widgets are optional. Once it is bound to a shop row,
// it redraws whenever the shop record changes.
#include "ui/screens/shop/btn_show_item_info.h"
#include "ui/screens/shop/shop_cost_btn.h"

class DrawPool : public GameComponent {
 public:
  void Bind(Row<DRShop> row);
  virtual void InitInfo();  // nothing without a row
  void CheckBtn();          // opens the odds page

  Ref<Label> boxName, boxDesc, remainTimes;
  Ref<Image> banner;
  std::vector<Ref<Label>> desc;  // one for each guarantee
  std::vector<Ref<ShopCostBtn>> costBtn;
  Ref<BtnShowItemInfo> itemInfo;
  DESCRIBE(boxName, boxDesc, remainTimes, banner, desc, costBtn, itemInfo)
  ACTIONS(CheckBtn)

 protected:
  struct Guarantee {
    int32_t threshold = 0, left = 0;
    int32_t drop = 0;
    std::string text;  // key; may be empty
  };
  virtual std::vector<Guarantee> Guarantees() const;  // in the order of the row

  Row<DRShop> curTable{};

 private:
  bool listening_ = false;
};
