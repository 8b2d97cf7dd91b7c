// The funds: one ladder at a time, with the buttons that buy its paid tiers and one that claims everything.
#include "data/offers/funds.h"
#include "data/player/analytics_events.h"
#include "data/player/wallet.h"
#include "platform/analytics.h"
#include "tables/gift_pack_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/item_info.h"
#include "ui/framework/screen.h"
#include "ui/screens/common/tips.h"
#include "ui/widgets/buy_button.h"
#include "ui/widgets/tabs.h"
#include "user.pb.h"
#include "util/busy_scope.h"

struct FundPrefabModel {
  const DRFund* table = nullptr;
  Action<const DRFund*, int32_t> onSlot;  // the step and the gear
};

class FundPrefabItem : public OSAItem<FundPrefabModel> {
 public:
  void UpdateViews() override;

  std::vector<Ref<ItemCommonPrefab>> itemlist;  // by gear
  std::vector<Ref<Object>> locks;               // of the paid gears
  Ref<Label> Level;
  DESCRIBE(itemlist, locks, Level)
};
CELL(FundPrefabModel, FundPrefabItem);

struct DataUIFund {};
using ControllerUIFund = EmptyController<DataUIFund>;

class UIFund : public UIDisplay<DataUIFund> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnkeyGet() { Spawn(Claim({})); }

  Ref<OSAGridAdapter> itemlist;
  Ref<Tabs> btnList;
  Ref<BuyButton> gear1, gear2;
  DESCRIBE(itemlist, btnList, gear1, gear2)
  ACTIONS(OnkeyGet)

 private:
  void UpdateData(int32_t type);
  void UpdatePage();
  void OfferGear(const Ref<BuyButton>& button, const DRFund& step, int32_t gear);
  void OnClickIconBtn(const DRFund* step, int32_t gear);
  void OpenGear(int32_t gear);
  Task<> Claim(std::function<void()> claimed);
  int32_t curtype = int32_t(Const::TableDefine::FundType::Grow);
  bool claiming_ = false;
};
SCREEN(UIFund);

namespace {

const proto::user::UserFrunds& Owned() { return *Global<Funds>().UserFrundsInfo; }
ClaimState StateOf(const DRFund& step, int32_t gear) {
  return FundState(Owned(), step, gear, Global<Wallet>()->level);
}
void ReportParticipation() { Participate(1, "基金"); }

void Report(int32_t gear, const char* reason, const std::string& level) {
  constexpr const char* kGearNames[] = {"免费", "低级", "高级"};
  ChannelLogic::SendShuShuEvent(
      "GrowthFunds",
      {{"GrowthFunds_type", kGearNames[gear]}, {"reason", reason}, {"GrowthFunds_Get", level}});
}

}  // namespace

void FundPrefabItem::UpdateViews() {
  const DRFund& step = *data->table;
  SetTextEx(Level, std::to_string(step.require));
  for (int32_t gear = 0; gear < std::ssize(itemlist); ++gear) {
    ItemCommonPrefab& slot = *itemlist[gear];
    for (const auto& [id, count] : FundReward(step, gear)) slot.RefreshData(id, count);
    slot.IsReceive(StateOf(step, gear) == ClaimState::Claimable, StateOf(step, gear) == ClaimState::Claimed);
    if (Global<Wallet>()->level < step.require) slot.ToGray();
    slot.CustomCallback = {*this, [this, gear] { data->onSlot(data->table, gear); }};
    if (gear > 0) SetObjActive(locks.at(gear - 1), !OwnsFundGear(Owned(), step, gear));
  }
}

void UIFund::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-19");
  ChannelLogic::GoogleEvent("GrowthFund_show", {});
  Global<Funds>().UserFrundsInfo.Changed.Add(this, &UIFund::UpdatePage);
  std::vector<TabInfo> tabs;
  for (const DRFund& step : Utils::Table::LoadAll<DRFund>()) {
    const bool reached = tabs.empty() || Global<Wallet>()->level >= step.require;
    if (reached && std::ranges::count(tabs, step.Type, &TabInfo::id) == 0)
      tabs.push_back({step.Type, "Offer_Fund" + std::to_string(step.Type), {RedDotType::Fund}});
  }
  btnList->SetTabs(tabs, {this, &UIFund::UpdateData});
  SetObjActive(btnList, tabs.size() > 1);
}

void UIFund::UpdateData(int32_t type) {
  curtype = type;
  UpdatePage();
  itemlist->ScrollTo(0);
}

void UIFund::UpdatePage() {
  std::vector<FundPrefabModel> models;
  for (const DRFund* step : Utils::Table::Group(&DRFund::Type, curtype))
    models.push_back({step, {this, &UIFund::OnClickIconBtn}});
  if (models.empty()) return;
  OfferGear(gear1, *models.front().table, 1);
  OfferGear(gear2, *models.front().table, 2);
  itemlist->SetItems(models);
  UpdateRedHot(RedDotType::Fund);
}

void UIFund::OfferGear(const Ref<BuyButton>& button, const DRFund& step, int32_t gear) {
  const auto shop = Utils::Table::Load<DRShop>(FundShopId(step, gear));
  const bool forSale = shop && !OwnsFundGear(Owned(), step, gear);
  SetObjActive(button, forSale);
  if (!forSale) return;
  const auto clicked = [shop] { ChannelLogic::GoogleEvent("GrowthFund_BuyClick", {{"name", shop->Name}}); };
  const auto bought = [shop, gear] {
    Report(gear, "开通", "");
    ChannelLogic::GoogleEvent("GrowthFund_BuySuccess", {{"name", shop->Name}});
    ReportParticipation();
  };
  button->Set({.shop = shop, .clicked = {this, clicked}, .done = {this, bought}});
}

void UIFund::OnClickIconBtn(const DRFund* step, int32_t gear) {
  if (!OwnsFundGear(Owned(), *step, gear)) return OpenGear(gear);
  const ClaimState state = StateOf(*step, gear);
  if (state == ClaimState::Claimable)
    Spawn(Claim([step, gear] { Report(gear, "领取", std::to_string(step->require)); }));
  else
    Utils::UI::OpenUITips(state == ClaimState::Open ? "Tips_LevelNotEnough" : "Tips_RewardAlreadyGot", true);
}

// Shows all that a paid tier gives, beside its button.
void UIFund::OpenGear(int32_t gear) {
  IntMap all;
  for (const DRFund* step : Utils::Table::Group(&DRFund::Type, curtype))
    for (const auto& [id, count] : FundReward(*step, gear)) all.Add(id, count);
  Utils::UI::ShowContents(all, (gear == 1 ? gear1 : gear2)->object());
}

Task<> UIFund::Claim(std::function<void()> claimed) {
  if (claiming_) co_return;
  const BusyScope busy(claiming_);
  const bool paid = co_await Global<Funds>().RpcNewReceiveUserFrunds(curtype);
  if (!paid) co_return;
  if (claimed) claimed();
  ReportParticipation();
}
