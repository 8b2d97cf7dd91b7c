/*
 * Fills a draw panel from one shop row and keeps it in step with the shop record. Bind stores the
 * row, subscribes InitInfo to the record and draws once; from then on InitInfo rebuilds the whole
 * panel from curTable. The guarantee lines come from the virtual Guarantees, so a subclass can
 * supply others without touching the drawing.
 */
#include "ui/screens/shop/draw_pool.h"

#include "data/shop/draw_pools.h"
#include "shop.pb.h"
#include "tables/shop_tables.h"
#include "ui/screens/common/check_content.h"

void DrawPool::Bind(Row<DRShop> row) {
  curTable = row;
  // The exchange lets a panel be bound again to another row without adding a second handler.
  if (!std::exchange(listening_, true)) Global<Shop>().ShopInfo.Changed.Add(this, &DrawPool::InitInfo);
  InitInfo();
}

std::vector<DrawPool::Guarantee> DrawPool::Guarantees() const {
  const auto pool = Global<Shop>().Pool(*curTable);
  const StringList& texts = curTable->GaranteeDesc;
  std::vector<Guarantee> all;
  // While an entry is being built, all.size() is still its own index. With three guarantees and
  // two texts the third gets an empty key, and InitInfo hides its line.
  for (auto& [threshold, drop] : curTable->BoxGuarantee)
    all.push_back({threshold, DrawsToGuarantee(pool.get(), threshold), drop,
                   all.size() < texts.size() ? texts[all.size()] : ""});
  return all;
}

void DrawPool::InitInfo() {
  if (!curTable) return;
  SetText(boxName, curTable->Name);
  SetText(boxDesc, curTable->Desc);
  if (banner && !curTable->Icon.empty()) SetPicture(*banner, *curTable, "Icon");
  SetText(remainTimes, "MainUI_Shop_DailyRemainTimes", DrawsLeft({curTable}), curTable->Num);
  if (itemInfo) itemInfo->SetData(*curTable);
  for (auto& button : costBtn) button->SetData(curTable, {this, &DrawPool::InitInfo});

  const std::vector<Guarantee> guarantees = Guarantees();
  for (size_t i = 0; i < desc.size(); ++i) {
    const bool shown = i < guarantees.size() && !guarantees[i].text.empty();
    SetObjActive(desc[i], shown);
    if (shown) SetText(desc[i], guarantees[i].text, guarantees[i].left);
  }
}

void DrawPool::CheckBtn() {
  if (curTable) OpenDrawContents(curTable->Content);
}
