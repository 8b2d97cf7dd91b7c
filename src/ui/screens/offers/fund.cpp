// The funds: one ladder at a time, with the buttons that buy its paid tiers and one that claims everything.
#include "data/offers/funds.h"
#include "data/offers/pass_rules.h"
#include "data/offers/purchases.h"
#include "data/player/analytics_events.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "framework/tips.h"
#include "platform/goods_events.h"
#include "tables/gift_pack_tables.h"
#include "tables/shop_tables.h"
#include "ui/screens/offers/fund_widgets.h"
#include "ui/screens/offers/purchase_battlepass.h"
#include "user.pb.h"
#include "util/busy_scope.h"

using Const::TableDefine::FundType;

struct FundPrefabModel {
  const DRFund* table = nullptr;
  Action<int32_t> OpenGear;  // a tier that is not bought was tapped
  Action<int32_t> claim;     // with the gear that was tapped
};

class FundPrefabItem : public OSAItem<FundPrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickIconBtn(int32_t gear);

  std::vector<Ref<UIFundAward>> itemlist;  // by gear
  Ref<Label> Level;
  Ref<Image> levelimg, img4;                  // the badge and the track behind it
  std::vector<Sprite> levelprite, imgsprite;  // reached, not reached
  Ref<Object> line;                           // below the last step reached
  DESCRIBE(itemlist, Level, levelimg, img4, levelprite, imgsprite, line)
  ACTIONS(OnClickIconBtn)
};
CELL(FundPrefabModel, FundPrefabItem);

struct DataUIFund {};
using ControllerUIFund = EmptyController<DataUIFund>;

class UIFund : public UIDisplay<DataUIFund> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickBtn(int32_t type);
  Task<> OnClickPurchaseBtn(int32_t gear);
  Task<> OnkeyGet();

  Ref<OSAGridAdapter> itemlist;
  Ref<Label> Gear1BtnTxt, Gear2BtnTxt;  // each lies on its button
  Ref<Object> Gear2BtnDisc, growToggle;
  Ref<Image> bg, box, claimAll;
  std::vector<Sprite> bgsprites, boxsprites;
  Ref<FundTxtBg> fundTxt;
  std::vector<Ref<UIFundBtn>> btnList;
  Ref<PurchaseBattlepass> fundPurchase;
  DESCRIBE(itemlist, Gear1BtnTxt, Gear2BtnTxt, Gear2BtnDisc, growToggle, bg, box, claimAll, bgsprites,
           boxsprites, fundTxt, btnList, fundPurchase)
  ACTIONS(OnClickBtn, OnClickPurchaseBtn, OnkeyGet)

 private:
  void ShowReachedTypes();
  void UpdateData(int32_t type);
  void UpdatePage();
  void UpdateItemList();
  void OnClickGear(int32_t gear);
  Task<> ClaimSlot(const DRFund* step, int32_t gear);
  Task<bool> Claim();
  Row<DRShop> ForSale(int32_t gear) const;  // null when the tier is bought, or nothing sells it
  bool HasClaimable() const;

  int32_t curtype = int32_t(FundType::Grow);
  bool sendMD = false;  // analytics has heard of the offers
  bool claiming_ = false;
};
SCREEN(UIFund);

namespace {

using Utils::UI::OpenUITips;

// Entries of `bgsprites` and `boxsprites`. A fund without one keeps the pictures shown.
constexpr std::pair<FundType, int32_t> kPictures[] = {{FundType::Grow, 0},
                                                      {FundType::Elite, 1},
                                                      {FundType::Expert, 2},
                                                      {FundType::Master, 3},
                                                      {FundType::Leader, 0}};

const auto& StepsOf(int32_t type) { return Utils::Table::Group(&DRFund::Type, type); }
const proto::user::UserFrunds& Owned() { return *Global<Funds>().UserFrundsInfo; }
bool Reached(const DRFund& step) { return Global<Wallet>()->level >= step.require; }
ClaimState StateOf(const DRFund& step, int32_t gear) {
  return FundState(Owned(), step, gear, Global<Wallet>()->level);
}

}  // namespace

void FundPrefabItem::UpdateViews() {
  const DRFund& step = *data->table;
  const bool reached = Reached(step);
  SetTextEx(Level, std::to_string(step.require));
  for (int32_t gear = 0; gear < std::ssize(itemlist); ++gear) {
    UIFundAward& slot = *itemlist[size_t(gear)];
    for (const auto& [id, count] : PresentsOf(step, gear))
      slot.InitInfo(id, count, !OwnsFundGear(Owned(), step, gear));
    slot.IsGray(!reached);
    slot.IsReceive(StateOf(step, gear) == ClaimState::Claimable, StateOf(step, gear) == ClaimState::Claimed);
  }
  SetPicture(*levelimg, levelprite, reached ? 0 : 1);
  SetPicture(*img4, imgsprite, reached ? 0 : 1);
  const auto next = Utils::Table::Load<DRFund>(step.Id + 1);
  SetObjActive(line, reached && next && !Reached(*next));
}

void FundPrefabItem::OnClickIconBtn(int32_t gear) {
  if (!OwnsFundGear(Owned(), *data->table, gear)) return data->OpenGear(gear);
  const ClaimState state = StateOf(*data->table, gear);
  if (state == ClaimState::Claimable) return data->claim(gear);
  OpenUITips(state == ClaimState::Open ? "Tips_LevelNotEnough" : "Tips_RewardAlreadyGot", true);
}

void UIFund::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-19");
  ChannelLogic::GoogleEvent("GrowthFund_show", {});
  Global<Funds>().UserFrundsInfo.Changed.Add(this, &UIFund::UpdatePage);
  ShowReachedTypes();
  UpdateData(curtype);
}

void UIFund::ShowReachedTypes() {
  int shown = 0;
  for (const auto& button : btnList) {
    const auto& steps = StepsOf(button->fundType);
    if (steps.empty()) continue;
    SetObjActive(button, Reached(*steps.front()));
    if (Reached(*steps.front())) ++shown;
  }
  SetObjActive(growToggle, shown > 1);
}

void UIFund::OnClickBtn(int32_t type) {
  if (type != curtype) UpdateData(type);
}

void UIFund::UpdateData(int32_t type) {
  curtype = type;
  for (const auto& [fund, picture] : kPictures) {
    if (fund != FundType(type) || picture >= std::ssize(bgsprites)) continue;
    SetPicture(*bg, bgsprites, picture);
    SetPicture(*box, boxsprites, picture);
  }
  fundTxt->SetData(FundType(type));
  for (const auto& button : btnList) button->SetData(button->fundType == type);
  UpdatePage();
  itemlist->ScrollToFirst<FundPrefabModel>(
      [](const FundPrefabModel& step) { return Global<Funds>().GetFundResult(*step.table); });
}

void UIFund::UpdatePage() {
  ShowTierPrice(Gear1BtnTxt, ForSale(1), sendMD);
  ShowTierPrice(Gear2BtnTxt, ForSale(2), sendMD);
  SetObjActive(Gear2BtnDisc, bool(ForSale(2)));
  sendMD = true;
  claimAll->grey = !HasClaimable();
  UpdateItemList();
  UpdateRedHot(RedDotType::Fund);
}

void UIFund::UpdateItemList() {
  std::vector<FundPrefabModel> models;
  for (const DRFund* step : StepsOf(curtype)) {
    const auto claim = [this, step](int32_t gear) { Spawn(ClaimSlot(step, gear)); };
    models.push_back({step, {this, &UIFund::OnClickGear}, {this, claim}});
  }
  itemlist->SetItems(models);
}

Row<DRShop> UIFund::ForSale(int32_t gear) const {
  const auto& steps = StepsOf(curtype);
  if (steps.empty() || OwnsFundGear(Owned(), *steps.front(), gear)) return {};
  return Utils::Table::Load<DRShop>(FundShopId(*steps.front(), gear));
}

bool UIFund::HasClaimable() const {
  return std::ranges::any_of(StepsOf(curtype),
                             [](auto* step) { return Global<Funds>().GetFundResult(*step); });
}

void UIFund::OnClickGear(int32_t gear) {
  const auto shop = ForSale(gear);
  if (!shop || !fundPurchase) return;
  const auto buy = [this, gear] { Spawn(OnClickPurchaseBtn(gear)); };
  fundPurchase->SetFunddata(gear, curtype, Utils::Game::GetGoodsPrice(*shop), {this, buy});
}

Task<> UIFund::OnClickPurchaseBtn(int32_t gear) {
  const auto shop = ForSale(gear);
  if (!shop) co_return OpenUITips("Tips_DailyStoreBought", true);
  ChannelLogic::GoogleEvent("GrowthFund_BuyClick", {{"name", shop->Name}});
  ChannelLogic::ReportPayClick(shop->Id, shop->Name);
  const bool bought = co_await Global<Purchases>().Buy(*shop);
  if (!bought) co_return;
  ReportTier("GrowthFunds", gear, "开通", "");
  ChannelLogic::GoogleEvent("GrowthFund_BuySuccess", {{"name", shop->Name}});
  Participate(Participation::Fund);
}

Task<> UIFund::OnkeyGet() {
  if (!HasClaimable()) co_return OpenUITips("Offer_NothingToClaim", true);
  const bool paid = co_await Claim();
  if (paid) Participate(Participation::Fund);
}

// Any slot claims all that the fund holds ready.
Task<> UIFund::ClaimSlot(const DRFund* step, int32_t gear) {
  const bool paid = co_await Claim();
  if (!paid) co_return;
  ReportTier("GrowthFunds", gear, "领取", std::to_string(step->require));
  Participate(Participation::Fund);
}

Task<bool> UIFund::Claim() {
  if (claiming_) co_return false;
  const BusyScope busy(claiming_);
  co_return co_await Global<Funds>().RpcNewReceiveUserFrunds(curtype);
}
