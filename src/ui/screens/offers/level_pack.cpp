// The three level passes: one at a time, with the buttons that buy its paid tiers.
#include <set>

#include "activity.pb.h"
#include "data/offers/pass_rules.h"
#include "data/offers/passes.h"
#include "data/offers/purchases.h"
#include "data/player/red_dots.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/pass_tables.h"
#include "tables/shop_tables.h"
#include "ui/screens/offers/battle_pass_item.h"
#include "ui/screens/offers/purchase_battlepass.h"

struct DataUILevelPack {};
using ControllerUILevelPack = EmptyController<DataUILevelPack>;

class UILevelPack : public UIDisplay<DataUILevelPack> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickBtn(int32_t type);
  void OnClickPurchaseBtn(int32_t gear);

  Ref<OSAGridAdapter> itemlist;
  Ref<Label> Gear1BtnTxt, Gear2BtnTxt;  // each lies on its button
  Ref<Image> bg, banner;
  std::vector<Sprite> bgsprites, bannerList;  // by type − 1
  std::vector<Ref<UIFundBtn>> btnList;
  Ref<FundTxtBg> txtBg;
  Ref<PurchaseBattlepass> purchaseBattlePass;
  DESCRIBE(itemlist, Gear1BtnTxt, Gear2BtnTxt, bg, banner, bgsprites, bannerList, btnList, txtBg,
           purchaseBattlePass)
  ACTIONS(OnClickBtn, OnClickPurchaseBtn)

 private:
  void UpdateData(int32_t type);
  void UpdatePage();
  Row<DRShop> ForSale(int32_t gear) const;  // null when the tier is bought, or nothing sells it

  int32_t curtype = proto::activity::Equip;
  std::set<int32_t> sendMDType;  // the passes whose offers analytics has heard of
};
SCREEN(UILevelPack);

void UILevelPack::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("7-3");
  for (const auto& button : btnList)
    SetObjActive(button, Global<Passes>().IsUnlockBattlePass(button->fundType));
  Global<Passes>().BattlePassInfo.Changed.Add(this, &UILevelPack::UpdatePage);
  UpdateData(curtype);
}

void UILevelPack::OnClickBtn(int32_t type) {
  if (type != curtype) UpdateData(type);
}

void UILevelPack::UpdateData(int32_t type) {
  curtype = type;
  SetPicture(*bg, bgsprites, type - 1);
  SetPicture(*banner, bannerList, type - 1);
  txtBg->SetData(proto::activity::BattlePassType(type));
  for (const auto& button : btnList) button->SetData(button->fundType == type);
  UpdatePage();
  itemlist->ScrollToFirst(CanClaim);
}

void UILevelPack::UpdatePage() {
  const bool reported = !sendMDType.insert(curtype).second;
  ShowTierPrice(Gear1BtnTxt, ForSale(proto::activity::T1), reported);
  ShowTierPrice(Gear2BtnTxt, ForSale(proto::activity::T2), reported);
  itemlist->SetItems(PassModels(Utils::Table::Group(&DRBattlePass::Type, curtype),
                                {.OpenGear = {this, &UILevelPack::OnClickPurchaseBtn}}));
  UpdateRedHot(RedDotType::BattlePass);
}

Row<DRShop> UILevelPack::ForSale(int32_t gear) const {
  if (OwnsGear(Global<Passes>().PassOf(curtype), gear)) return {};
  return Utils::Table::Load<DRShop>(PassShopId(curtype, gear));
}

void UILevelPack::OnClickPurchaseBtn(int32_t gear) {
  const Row<DRShop> pack = ForSale(gear);
  if (!pack) return Utils::UI::OpenUITips("Tips_DailyStoreBought", true);
  if (gear == proto::activity::T2) ChannelLogic::GoogleEvent("GrowthFund_BuyClick", {{"name", pack->Name}});
  const auto buy = [pack] { Spawn(Global<Purchases>().Buy(*pack)); };
  purchaseBattlePass->SetData(curtype, gear, {*this, buy}, Utils::Game::GetGoodsPrice(*pack), false);
}
