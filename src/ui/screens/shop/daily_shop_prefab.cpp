#include "ui/screens/shop/daily_shop_prefab.h"

#include "activity.pb.h"
#include "data/idle/patrol_income.h"
#include "data/offers/ad_totals.h"
#include "data/offers/purchases.h"
#include "data/player/analytics_events.h"
#include "data/player/price.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "data/shop/shop.h"
#include "data/shop/video_claims.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/message_box.h"
#include "framework/tips.h"
#include "platform/channel_logic.h"
#include "platform/goods_events.h"
#include "shop.pb.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/item_info.h"
#include "ui/screens/common/cost_common.h"
#include "ui/screens/equipment/equip_infor.h"
#include "ui/screens/shop/pack_cells.h"
#include "ui/widgets/item_look.h"
#include "util/busy_scope.h"
#include "util/short_text.h"
#include "util/text.h"

CELL(DailyShopPrefabModel, DailyShopPrefab);

using namespace Const::TableDefine;
using Utils::Table::Load;
using Utils::TimeHelp::CurTime;
using Utils::UI::OpenUI;
using Utils::UI::OpenUITips;

namespace {

constexpr const char* kGoldVideo = "AdType_ShopFreeGold";
constexpr int32_t kFullPrice = 10;  // tenths

// Of several rewards the last one is shown.
ItemCount RewardOf(const proto::shop::DailyShopItem& daily) {
  ItemCount last;
  for (auto& [id, count] : InOrder(daily.rewards())) last = {engine::ParseOr0(id), count};
  return last;
}

const DRDailyShop& SlotOf(const DailyShopPrefabModel& goods) {
  return *Load<DRDailyShop>(goods.daily->shop_id());
}

std::optional<AdChances::Resource> WaitOf(const DailyShopPrefabModel& goods) {
  return goods.table ? AdChances::Resource::FreeGold : VideoWaitOf(SlotOf(goods));
}

std::string AnalyticsName(int32_t goods) {
  if (const auto item = Load<DRItem>(goods)) return item->ItemSdkName;
  if (const auto piece = Load<DREquipment>(goods)) return piece->EquipmentSdkName;
  return LookOf(goods).name;
}

void ReportSlot(const char* event, int32_t goods) {
  TextMap pairs = ChannelLogic::GoodsPairs(goods, AnalyticsName(goods));
  ChannelLogic::GoogleEvent(event, pairs);
  pairs.Set("is_dayshop", "true");
  ChannelLogic::SendShuShuEvent(event, pairs);
}

Task<bool> Send(const DailyShopPrefabModel& goods) {
  // Gold for diamonds is sold by the page that asks first.
  if (goods.table) return Global<Shop>().BuyShop(proto::shop::BUY_GOLD, goods.table->Id, 0, true);
  return Global<Shop>().BuySlot(*goods.daily);
}

}  // namespace

void ShowGoods(Object& grid, const Prefab& cell, std::vector<DailyShopPrefabModel> goods) {
  auto cells = grid.AllBelow<DailyShopPrefab>(true);
  while (cells.size() < goods.size()) cells.push_back(&cell.New(&grid).Get<DailyShopPrefab>());
  for (size_t i = 0; i < cells.size(); ++i) {
    cells[i]->object().SetActive(i < goods.size());
    if (i < goods.size()) cells[i]->SetModel(std::move(goods[i]));
  }
}

int32_t DailyShopPrefab::Goods() const {
  return data->table ? data->table->Content : RewardOf(*data->daily).Item;
}

Claims DailyShopPrefab::ClaimsLeft() const {
  const auto& videos = *Global<AdTotals>().AdTotalInfo;
  if (data->table) return ClaimsOf(*data->table, *Global<Shop>().ShopInfo, videos, CurTime());
  return ClaimsOf(*data->daily, videos);
}

// ---- showing

void DailyShopPrefab::UpdateViews() {
  countdown->Stop();
  for (auto& mark : {Finished, redhot, DiscountObj, LineObj, doubleAward}) SetObjActive(mark, false);
  SetObjActive(DiscountRemainTimes, false);
  SetObjActive(costBtn, true);
  data->table ? UpdateShop() : UpdateDailyShop();
  reported_ = data->table ? data->table->Id : data->daily->shop_id();
}

void DailyShopPrefab::UpdateDailyShop() {
  const proto::shop::DailyShopItem& daily = *data->daily;
  const ItemCount reward = RewardOf(daily);
  const ItemLook look = LookOf(reward.Item);
  SetText(Name, look.name);
  SetItemIcon(Icon, reward.Item);
  SetQualityFrame(Frame, look.quality);
  SetTextEx(Num, Utils::Text::Times(reward.Count));
  SetObjActive(Num, Load<DRItem>(reward.Item) || reward.Count > 1);

  const Claims claims = ClaimsLeft();
  if (claims.Left() == 0) {
    SetObjActive(Finished, true);
    SetObjActive(costBtn, false);
    return;
  }
  SetObjActive(doubleAward, Global<Shop>().GoodsAreDoubled());
  const int32_t currency = CurrencyOf(SlotOf(*data));
  if (currency == 0) return ShowFreeClaims(claims, "AdType_ShopFreeDiamand");
  ShowPrice(currency, Utils::Text::Times(DailyPrice(daily)));
  SetObjActive(DiscountObj, daily.discount() > 0 && daily.discount() != kFullPrice);
  SetText(Discount, "ShopUI_DailyStoreDiscount", (kFullPrice - daily.discount()) * 10);
}

void DailyShopPrefab::UpdateShop() {
  const DRShop& row = *data->table;
  const auto type = StoreType(row.Type);
  SetText(Name, row.Name);
  if (type == StoreType::Gold || type == StoreType::Diamond)
    SetPicture(*Icon, row, "Icon");
  else
    SetItemIcon(Icon, row.Content);
  SetQualityFrame(Frame, row.Quality);
  SetTextEx(Num, std::to_string(type == StoreType::Gold ? PatrolIncome(row.ShopNum) : row.ShopNum));
  SetObjActive(Num, bool(Load<DRItem>(row.Content)));

  if (const Claims claims = ClaimsLeft(); claims.Left() > 0) return ShowFreeClaims(claims, kGoldVideo);
  if (reported_ != row.Id) MDEvent_PurchasesShow(ChannelLogic::ProductOf(row));
  const std::string price = Utils::Game::GetGoodsPrice(row);
  if (Accepts(row, CurrencyType::Money))
    ShowPrice(0, Utils::Text::GetLanguageText("MonthCard_price", price));
  else
    ShowPrice(PriceOfRow(row).begin()->first, Utils::Text::Times(price));

  const int32_t* doubled = Find(Global<Shop>().ShopInfo->season_double(), std::to_string(row.Id));
  if (type != StoreType::Diamond || !doubled || *doubled < 1) return;
  SetObjActive(DiscountObj, true);
  SetObjActive(LineObj, true);
  SetObjActive(DiscountRemainTimes, true);
  SetTextEx(Discount, std::to_string(2 * row.ShopNum));
  SetText(DiscountRemainTimes, "Shop_DoubleLeft", *doubled);
}

void DailyShopPrefab::ShowPrice(int32_t currency, const std::string& text) {
  SetObjActive(currencyicon, currency != 0);
  SetItemIcon(currencyicon, currency);
  SetTextEx(Price, text);
}

void DailyShopPrefab::ShowFreeClaims(Claims claims, const std::string& placement) {
  const bool video = claims.plain == 0;
  SetObjActive(currencyicon, video);
  if (video) SetPicture(*currencyicon, std::vector<Sprite>{videoIcon}, 0);
  if (video) ChannelLogic::GoogleEvent("adReward_show", {{"ad_name", placement}});
  if (CanClaimNow(claims, WaitOf(*data))) {
    SetObjActive(redhot, true);
    return SetText(Price, "DailyShop_Free_Diamond_Times", video ? claims.video : claims.plain);
  }
  const auto ready = [this] {
    UpdateViews();
    UpdateRedHot(RedDotType::Shop);
  };
  countdown->SetCountDown(Global<AdChances>().ReadyAt(*WaitOf(*data)), {this, ready});
}

void DailyShopPrefab::OnClickCheckBtn() { Utils::UI::OpenItemInfo(Goods(), Frame->object()); }

// ---- buying

Task<> DailyShopPrefab::OnClickCostBtn() {
  if (busy_) co_return;
  const BusyScope busy(busy_);
  const Claims claims = ClaimsLeft();
  const Row<DRShop> row = data->table;
  const bool free = row ? claims.Left() > 0 : CurrencyOf(SlotOf(*data)) == 0;
  if (!row && claims.Left() == 0) {
    OpenUITips("Tips_AdsCountEmpty", true);
  } else if (free) {
    if (CanClaimNow(claims, WaitOf(*data))) co_await Claim(claims.plain == 0);
  } else if (row && Accepts(*row, CurrencyType::Money)) {
    ChannelLogic::ReportPayClick(row->Id, row->Name);
    co_await Global<Purchases>().Buy(*row);
  } else {
    Confirm();
  }
}

Task<> DailyShopPrefab::Claim(bool forVideo) {
  const DailyShopPrefabModel goods = *data;
  if (!forVideo && goods.daily) co_return co_await BuySlot(goods);
  if (forVideo) {
    if (Global<Rewards>().JustClosed()) co_return;  // he goes on tapping where the goods were free
    const bool watched = co_await ChannelLogic::PlayVedio(goods.table ? kGoldVideo : AnalyticsName(Goods()));
    if (!watched) co_return;
  }
  const bool claimed = co_await Send(goods);
  if (!claimed) co_return;
  if (const auto wait = WaitOf(goods); wait && forVideo) Global<AdChances>().Use(*wait);
  UpdateViews();
  UpdateRedHot(RedDotType::Shop);
  if (goods.daily) OpenUITips("Tips_IAPServerConnectionSuccess", true);
}

void DailyShopPrefab::Confirm() {
  using namespace Utils::UIParameter;
  if (const Row<DRShop> row = data->table) {
    if (RequirePrice(PriceOfRow(*row)) && StoreType(row->Type) == StoreType::Gold)
      OpenUI("UICostCommon", UICostCommon{.table = row});
    return;
  }
  const DRDailyShop& slot = SlotOf(*data);
  const int32_t price = DailyPrice(*data->daily);
  if (!RequirePrice({{CurrencyOf(slot), price}})) return;
  const Action<> buy{this, [this, goods = *data] { Spawn(BuySlot(goods)); }};
  if (const auto item = Load<DRItem>(Goods()))
    OpenUI("UICostCommon", UICostCommon{.itemtable = item, .daily = data->daily, .UpdatePage = buy});
  else if (const auto piece = Load<DREquipment>(Goods()))
    OpenUI("UINewEquipTips", UIEquipInfor{.model = std::make_shared<EquipModel>(*piece),
                                          .Type = EquipOnClickType::ShowMoney,
                                          .ShowBtnAction = buy,
                                          .Count = price,
                                          .currencyType = slot.Type});
  else
    Utils::UI::OpenMsgBox({.OnOkEvent = buy, .content = "Shop_ConfirmBuy", .language = true});
}

Task<> DailyShopPrefab::BuySlot(DailyShopPrefabModel slot) {
  // The goods change at midnight, while he may still be deciding, and the new ones arrive a moment later.
  const bool ended = Utils::TimeHelp::AnotherDay(Global<Shop>().ShopInfo->daily_shop().reset_time());
  if ((ended && CurrencyOf(SlotOf(slot)) != 0) || slot.daily->shop_id() != data->daily->shop_id() ||
      DailyPrice(*slot.daily) != DailyPrice(*data->daily))
    co_return OpenUITips("Shop_GoodsChanged", true);
  const int32_t goods = Goods();
  ReportSlot("GamePpropsPurchases_BuyClick", goods);
  const bool bought = co_await Send(slot);
  if (!bought) co_return;
  ReportSlot("GamePpropsPurchases_BuySuccess", goods);
  Global<Wallet>().RefreshWalle();
  UpdateRedHot(RedDotType::Shop);
  OpenUITips("Tips_IAPServerConnectionSuccess", true);
}
