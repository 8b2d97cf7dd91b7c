#include "ui/screens/shop/supply_box.h"

#include "activity.pb.h"
#include "data/offers/ad_totals.h"
#include "data/player/price.h"
#include "data/player/wallet.h"
#include "data/shop/draw_pools.h"
#include "framework/constants.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "shop.pb.h"
#include "tables/equipment_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/visit.h"
#include "ui/screens/equipment/equip_infor.h"
#include "ui/widgets/item_look.h"

REGISTER(SupplyBox);

using Const::TableDefine::Quality;
using Const::TableDefine::StoreType;
using Utils::TimeHelp::CurTime;

namespace {

int32_t QualityOf(const DrawTier& tier) { return LookOf(tier.lines.front().item).quality; }

bool IsLimited(const DRShop& row) { return IsLimitedEdition(Global<Shop>().Pool(row).get(), CurTime()); }

}  // namespace

void SupplyBox::CpnStart() {
  Bind(ChooseRow());
  if (!curTable)
    return LogWarning("no supply box " + std::to_string(index) + " of type " + engine::NameOf(curtype));
  IntList tickets;
  for (const DRShop* row : Utils::Table::Group(&DRShop::Type, int32_t(curtype)))
    for (auto& [ticket, count] : row->ItemId) tickets.push_back(ticket);
  Global<Wallet>().OnItems(Owner(this), tickets, [this] { InitInfo(); });
}

Row<DRShop> SupplyBox::ChooseRow() const {
  const auto& rows = Utils::Table::Group(&DRShop::Type, int32_t(curtype));
  const DRShop* own = index >= 1 && index <= std::ssize(rows) ? rows[size_t(index - 1)] : nullptr;
  if (curtype == StoreType::NormalSupplyBox || rows.empty()) return own;
  return own && IsLimited(*own) ? own : rows.front();
}

std::vector<DrawPool::Guarantee> SupplyBox::Guarantees() const {
  std::vector<Guarantee> all = DrawPool::Guarantees();
  if (curtype == StoreType::NormalSupplyBox) {
    for (Guarantee& line : all) {
      const auto& tiers = TiersOf(line.drop);
      const bool purple = !tiers.empty() && Quality(QualityOf(tiers.back())) >= Quality::Purple;
      line.text = purple ? "MainUI_Shop_LargeSPromptPurple" : "MainUI_Shop_SmallPromptGreen";
    }
  } else if (IsLimited(*curTable) && !all.empty()) {
    // A limited edition leaves out its first guarantee; the texts stay in their places.
    for (size_t i = all.size() - 1; i > 0; --i) all[i].text = all[i - 1].text;
    all.erase(all.begin());
  }
  return all;
}

void SupplyBox::InitInfo() {
  curTable = ChooseRow();
  if (!curTable) return;
  DrawPool::InitInfo();
  ShowPrice(*onePrice, 1);
  ShowPrice(*tenPrice, kTenDraw);
  SetObjActive(redddot, Global<Shop>().HasTickets(*curTable, 1));
  if (curtype == StoreType::NormalSupplyBox) return ShowFreeOpen();
  const bool limited = IsLimited(*curTable);
  SetObjActive(freetime, limited);
  if (limited)
    freetime->SetCountDown(Global<Shop>().Pool(*curTable)->end_time(), {this, &SupplyBox::InitInfo});
}

// Each price lies on its button, which is grey when fewer draws are left today.
void SupplyBox::ShowPrice(DrawPriceLabel& price, int32_t count) {
  price.Show(CostOf({curTable, count}));
  if (Image* button = price.object().parent()->Find<Image>()) button->grey = DrawsLeft({curTable}) < count;
}

std::string SupplyBox::VideoPlacement() const {
  return index == 1 ? "AdType_ShopFreeNormalBox" : "AdType_ShopFreeAdvancedBox";
}

void SupplyBox::ShowFreeOpen() {
  const auto pool = Global<Shop>().Pool(*curTable);
  const int64_t readyAt = FreeOpenAt(*curTable, pool.get(), *Global<AdTotals>().AdTotalInfo);
  const bool waiting = CurTime() < readyAt;
  SetObjActive(freetime, waiting);
  if (waiting) freetime->SetCountDown(readyAt, {this, &SupplyBox::InitInfo});
  const bool offered = !waiting && DrawsLeft({curTable}) > 0;
  if (offered && !AdsBtn->Active())
    ChannelLogic::GoogleEvent("adReward_show", {{"ad_name", VideoPlacement()}});
  AdsBtn->SetActive(offered);
}

void SupplyBox::Purchase(int32_t count) {
  if (!curTable) return;
  const DrawOrder order{curTable, count};
  const DrawCost cost = CostOf(order);
  if (cost.item != Const::DiamondID || CanPayOrToast(cost.Price(), "MaterialNeeded1")) Spawn(BuyDraw(order));
}

Task<> SupplyBox::OnClickAdsBtn() {
  if (DrawsLeft({curTable}) < 1) co_return Utils::UI::OpenUITips("Tips_ReachMax", true);
  const bool watched = co_await ChannelLogic::PlayVedio(VideoPlacement());
  if (watched) Spawn(BuyDraw({.row = curTable, .free = true}));
}

void SupplyBox::CheckWeapons() {
  if (!curTable) return;
  Utils::UIParameter::UIEquipInfor list{.Type = Const::TableDefine::EquipOnClickType::ShowEquipList};
  for (const DrawTier& tier : TiersOf(curTable->Content)) {
    if (Quality(QualityOf(tier)) != Quality::White) continue;
    for (auto& line : tier.lines)
      if (const auto piece = Utils::Table::Load<DREquipment>(line.item)) list.EquipList.push_back(piece);
  }
  Utils::UI::Visit("UINewEquipTips", list);
}
