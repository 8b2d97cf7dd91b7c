#pragma once
// Labels for prices. CostMaterialCommon is an item's icon with "held/required", red when short:
//
//   cost->SetData(Const::GoldID, 500);         // follows the player's gold from now on
//   cost->SetAmount(Const::DiamondID, 40);     // only "×40"
#include "engine/ui/graphic.h"
#include "framework/objects/component_base.h"

class CostMaterialCommon : public ComponentBase {
 public:
  void SetData(int32_t item, int64_t required);
  // This one follows the bag only with UpdateWhenNumChange.
  void SetData(int32_t item, int64_t held, int64_t required);
  void SetAmount(int32_t item, int64_t amount, const std::string& symbol = "×");
  void OnClickCostItem();  // explains the item

  Ref<engine::Label> costNum;
  Ref<engine::Image> costIcon;
  bool UpdateWhenNumChange = false;
  bool isShowTotal = true;  // off: only the required amount
  DESCRIBE(costNum, costIcon, UpdateWhenNumChange, isShowTotal)
  ACTIONS(OnClickCostItem)

 private:
  void CpnAwake() override;
  void CpnEnable() override { Follow(); }
  void Follow();
  void Write(int32_t item, const std::string& text);
  std::string CostText(int64_t held) const;

  int32_t item_ = 0;
  int64_t required_ = 0;
  bool follows_ = false;
};

// Beside a label: writes the price of a shop row into it.
class CommonShopPrice : public Component {
 public:
  int32_t shopId = 0;
  int32_t ShopId() const { return shopId; }
  std::string GetPriceString() const;
  int32_t GetPriceInt() const;
  DESCRIBE(shopId)

 private:
  void OnStart() override { Get<engine::Label>().text = GetPriceString(); }
};
