#include "ui/screens/common/cost_sections.h"

#include "data/offers/month_cards.h"
#include "data/offers/privileges.h"
#include "data/player/energy.h"
#include "data/shop/daily_goods.h"
#include "data/shop/shop.h"
#include "framework/constants.h"
#include "framework/tips.h"
#include "platform/channel_logic.h"
#include "platform/goods_events.h"
#include "platform/store_products.h"
#include "shop.pb.h"
#include "tables/equipment_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/item_tables.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/visit.h"
#include "ui/screens/common/award_animation.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/item_look.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(CostPhysicalnfo);
REGISTER(CostItemInfo);
REGISTER(CostEquipInfo);
REGISTER(CostMonthCardlnfo);

using Const::TableDefine::CurrencyType;
using Utils::Table::Load;

namespace {

constexpr const char* kEnergyVideo = "AdType_Energy";

bool HasEnergyCard() { return Global<Privileges>().GetPrivilege(Privileges::Type::PhysicalLimit) > 0; }

}  // namespace

void CostPhysicalnfo::InitInfo() {
  const auto& energy = Global<Energy>();
  const EnergyOffer offer = forDiamonds ? energy.DiamondOffer() : energy.VideoOffer();
  btnImg->grey = offer.left < 1;
  SetTextEx(Price, Utils::Text::Times(offer.diamonds));
  SetTextEx(Num, Utils::Text::Times(offer.energy));
  SetText(CostTimes, "PowerBuyRestDiamondTime", offer.left);
}

void CostItemInfo::ShowItem(const DRItem& goods, int32_t amount) {
  SetObjActive(item, true);
  SetObjActive(physical, false);
  SetText(itemname, goods.Name);
  SetTextEx(itemnum, Utils::Text::Times(amount));
  SetItemIcon(icon, goods.Id);
  SetQualityFrame(frame, goods.Quality);
}

void CostItemInfo::ShowShopRow(const DRItem& goods, const DRShop& row, int32_t amount) {
  ShowItem(goods, amount);
  if (!row.Icon.empty()) SetPicture(*icon, row, "Icon");
  SetTextEx(price, Utils::Text::Times(Utils::Game::GetGoodsPrice(row)));
  for (int32_t type : row.CurrencyType) GetCurrency(type);
}

void CostItemInfo::ShowDailyItem(const DRItem& goods, const proto::shop::DailyShopItem& daily) {
  int32_t amount = 0;
  for (auto& [id, count] : InOrder(daily.rewards())) amount = count;
  ShowItem(goods, Global<Shop>().GoodsAreDoubled() ? 2 * amount : amount);
  SetTextEx(price, Utils::Text::Times(DailyPrice(daily)));
  GetCurrency(Load<DRDailyShop>(daily.shop_id())->Type);
}

void CostItemInfo::GetCurrency(int32_t currencyType) {
  const auto type = CurrencyType(currencyType);
  if (type == CurrencyType::Free || type == CurrencyType::Diamond) SetItemIcon(priceIcon, Const::DiamondID);
  if (type == CurrencyType::Gold) SetItemIcon(priceIcon, Const::GoldID);
}

void CostItemInfo::ShowEnergy() {
  SetObjActive(item, false);
  SetObjActive(physical, true);
  ChannelLogic::SendShuShuPageEvent("1-10");
  ChannelLogic::SendShuShuEvent("GamePpropsPurchases_show",
                                {{"GamePpropsPageID", "1-10"}, {"GamePpropsPageName", "体力购买页面"}});
  ChannelLogic::GoogleEvent("adReward_show", {{"ad_name", kEnergyVideo}});
  Global<Energy>().EnergeInfo.Changed.Add(this, &CostItemInfo::RefreshPanels);
  RefreshPanels();
}

void CostItemInfo::RefreshPanels() {
  for (auto& panel : physicalInfo) panel->InitInfo();
  monthCardobj->InitInfo(Const::TableDefine::MonthCardBannerType::UIcostCommon);
}

Task<> CostItemInfo::OnClickEnergyBtn(bool video) {
  if (video) {
    if (Global<Energy>().VideoOffer().left < 1) co_return Utils::UI::OpenUITips("Tips_ReachMax", true);
    const bool watched = co_await ChannelLogic::PlayVedio(kEnergyVideo);
    if (!watched) co_return;
  } else {
    ChannelLogic::ReportSpendClick(Const::DiamondID, "体力");
  }
  const bool bought = co_await Global<Energy>().PrcBuyEnerge(video ? "ad" : "gem");
  if (bought) Utils::UI::OpenUIAwardAnimation({Const::EnergyID});
}

void CostEquipInfo::InitEquipInfo(const DREquipment& piece, const DRShop& row) {
  constexpr int32_t kNamedQualities = 6;
  SetText(equipname, piece.Name);
  SetText(equiplevel, "EquipInfoLevel", "1/" + std::to_string(piece.MaxLevel));
  SetTextEx(quality, "");
  if (piece.Quality >= 1 && piece.Quality <= kNamedQualities)
    SetText(quality, "EquipRateDesc_" + std::to_string(piece.Quality));
  SetTextEx(baseattribute,
            Utils::Text::GetLanguageText("RelicTypeAtk") + "+" + std::to_string(piece.AddValue));
  SetText(equipdesc, piece.Desc);
  SetTextEx(price, Utils::Text::Times(Utils::Game::GetGoodsPrice(row)));
  SetItemIcon(icon, piece.Id);
  SetQualityFrame(frame, piece.Quality);
}

void CostMonthCardlnfo::CpnStart() {
  Global<MonthCards>().MonthCardsInfo.Changed.Add(this, &CostMonthCardlnfo::InitInfo);
  InitInfo();
}

void CostMonthCardlnfo::InitInfo() {
  const auto card = Load<DRMonth>(CardID);
  object().SetActive(bool(card));  // an update may remove it
  if (!card) return;
  const bool owned = HasEnergyCard();
  SetObjActive(Price, !owned);
  SetObjActive(Purchased, owned);
  SetText(Price, "MonthCard_price", Utils::Game::GetGoodsPrice(*card));
  if (!card->Desc.empty()) SetText(cardName, card->Desc[0]);
  SetPicture(*cardIcon, *card, "Icon");
  FillFrom<MonthBuffPrefab>(*TempParent, Temp, PrivilegesOf(*card), [](auto& line, auto& privilege) {
    line.UpdateData(privilege.first, privilege.second);
  });
}

void CostMonthCardlnfo::OnClickMonth() {
  Global<MonthCards>().PowerMonthCardPayEvent = {this, &CostMonthCardlnfo::InitInfo};
  Utils::UI::Visit("UIMonthlyPass");
}
