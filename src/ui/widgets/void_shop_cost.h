#pragma once
// The panel in which the player chooses how many of an offer to buy. It lies hidden over its screen
// (`picker off` as the last line of the template) and opens when it is filled:
//
//   picker->SetGoodsData(goods, {this, &Page::Refresh}, CommonShopType::Activity, activity);
//
// Open takes any other offer.
#include "framework/enumerations/shop.h"
#include "ui/framework/item_common_prefab.h"
#include "util/table.h"

struct DRActivityList;
namespace proto::shop {
class CommonShopGoodsInfo;
class CrystalShopItem;
class VacuityShopItem;
}  // namespace proto::shop

struct QuantityOffer {
  int32_t goods = 0, amount = 1;    // what one piece gives
  int32_t currency = 0, price = 0;  // of one piece; without a currency no price shows
  int32_t left = 0, limit = 0;
  std::function<Task<bool>(int32_t count)> buy;
  Action<> updatePage;  // after a purchase
  Action<> onShort;     // replaces the pop-up with the ways to get the currency
};

class VoidShopCost : public Component {
 public:
  void Open(QuantityOffer offer);

  void SetData(const proto::shop::VacuityShopItem& info, int32_t position, Action<> updatePage);
  void SetCrystalData(const proto::shop::CrystalShopItem& info, int32_t position, Action<> updatePage,
                      Action<> SkipEvent);
  void SetGoodsData(const proto::shop::CommonShopGoodsInfo& goods, Action<> updatePage,
                    Const::TableDefine::CommonShopType type, Row<DRActivityList> activity = {});
  void SetVoteData(Row<DRActivityList> activity, int32_t targetId, int32_t voteId, Action<> updatePage);

  void OnLeastBtn() { SetCount(1); }
  void OnReduceBtn() { SetCount(costNum > 1 ? costNum - 1 : costNum); }
  void OnAddBtn() { SetCount(costNum < offer_.left ? costNum + 1 : costNum); }
  void OnMostBtn() { SetCount(std::max(offer_.left, 0)); }
  Task<> OnCostBtn();
  void OnClickCloseBtn() { object().SetActive(false); }

  Ref<ItemCommonPrefab> item;
  Ref<engine::Label> itemName, limitTimes, price, numTxt;
  Ref<engine::Image> costItemIcon;
  DESCRIBE(item, itemName, limitTimes, price, numTxt, costItemIcon)
  ACTIONS(OnLeastBtn, OnReduceBtn, OnAddBtn, OnMostBtn, OnCostBtn, OnClickCloseBtn)

 private:
  void OnCreate() override;
  void SetCount(int32_t count);
  bool CanAfford() const;

  QuantityOffer offer_;
  int32_t costNum = 1;
  bool busy_ = false;
};

// The offer of a shop's goods entry, without its `buy`.
QuantityOffer OfferOf(const proto::shop::CommonShopGoodsInfo& goods);
std::string RemainingText(int32_t left, int32_t limit);  // "Left: 1/5"
