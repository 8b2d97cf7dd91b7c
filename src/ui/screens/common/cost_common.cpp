#include "ui/screens/common/cost_common.h"

#include "data/idle/patrol_income.h"
#include "data/shop/shop.h"
#include "framework/enumerations/shop.h"
#include "platform/goods_events.h"
#include "shop.pb.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "tables/shop_tables.h"
#include "ui/screens/common/cost_sections.h"

using Parameter = Utils::UIParameter::UICostCommon;
using Utils::Table::Load;

struct DataUICostCommon : Parameter {};
using ControllerUICostCommon = CopyController<DataUICostCommon, Parameter>;

class UICostCommon : public UIDisplay<DataUICostCommon> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override {
    if (DisplayData->daily) CloseSelf();  // the shop has other goods now
  }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickCostBtn();

  Ref<CostItemInfo> iteminfo;
  Ref<CostEquipInfo> equipinfo;
  Ref<CostMonthCardlnfo> monthcardTips;
  DESCRIBE(iteminfo, equipinfo, monthcardTips)
  ACTIONS(OnClickCostBtn)

 private:
  void ShowShopRow(const DRShop& row);
};
SCREEN(UICostCommon);

namespace {

void ReportGoods(const char* event, int32_t id, const std::string& name) {
  ChannelLogic::GoogleEvent(event, ChannelLogic::GoodsPairs(id, name));
}

void ReportDailyClick(const DRItem& item) {
  ReportGoods("GamePpropsPurchases_BuyClick", item.Id, item.ItemSdkName);
}

}  // namespace

void UICostCommon::OnRefreshView(const std::any&) {
  const Parameter& what = *DisplayData;
  SetObjActive(monthcardTips, !what.table && !what.daily);
  SetObjActive(iteminfo, true);
  SetObjActive(equipinfo, false);
  if (what.table) return ShowShopRow(*what.table);
  if (!what.daily) return iteminfo->ShowEnergy();
  iteminfo->ShowDailyItem(*what.itemtable, *what.daily);
  ReportDailyClick(*what.itemtable);
}

void UICostCommon::ShowShopRow(const DRShop& row) {
  if (const auto item = Load<DRItem>(row.Content)) {
    iteminfo->ShowShopRow(*item, row, PatrolIncome(row.ShopNum));
    ReportGoods("GamePpropsPurchases_show", item->Id, item->ItemSdkName);
  } else if (const auto piece = Load<DREquipment>(row.Content)) {
    SetObjActive(iteminfo, false);
    SetObjActive(equipinfo, true);
    equipinfo->InitEquipInfo(*piece, row);
    ReportGoods("GamePpropsPurchases_show", piece->Id, piece->EquipmentSdkName);
  }
}

Task<> UICostCommon::OnClickCostBtn() {
  const Parameter what = *DisplayData;
  bool confirmed = false;
  if (what.table && what.table->Type == int32_t(Const::TableDefine::StoreType::Gold)) {
    confirmed = co_await Global<Shop>().BuyShop(proto::shop::BUY_GOLD, what.table->Id);
  } else if (what.daily) {
    ReportDailyClick(*what.itemtable);
    confirmed = true;
  }
  CloseSelf();
  if (confirmed) what.UpdatePage();
}
