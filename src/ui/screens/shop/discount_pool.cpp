#include "ui/screens/shop/discount_pool.h"

#include "data/shop/discount_draws.h"
#include "tables/draw_tables.h"
#include "tables/shop_tables.h"

using Utils::Table::Load;

REGISTER(DailyDiscountsPoolInfo);

void DailyDiscountsPoolInfo::SetData(Row<DRGachaSchedule> schedule) {
  gachaTable = schedule;
  slot_ = Global<DiscountDraws>().GetOpenRandomGacha().id;
  const auto row = Load<DRShop>(schedule ? schedule->ShopId : 0);
  if (!row || slot_ == 0) return Hide();
  for (auto& button : costBtn) button->SetRandomPrice(slot_);
  Bind(row);
}

void DailyDiscountsPoolInfo::InitInfo() {
  if (!curTable) return;
  DrawPool::InitInfo();
  SetText(boxName, gachaTable->Name);
  SetText(remainTimes, "MainUI_Shop_DailyRemainTimes",
          DrawsLeft({.row = curTable, .discountSlot = slot_}) / kTenDraw,
          Load<DRRandomGacha>(slot_)->GachaTimes);
  SetObjActive(boxInfo, curTable->BoxExp > 0);
  if (curTable->BoxExp > 0) boxInfo->InitInfo(int32_t(GroupOfStore(curTable->Type)));
}
