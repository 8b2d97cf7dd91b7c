// The package that is bought once and then pays a reward for each day of logging in.
#include "data/offers/purchases.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/local_save.h"
#include "data/player/red_dots.h"
#include "platform/analytics.h"
#include "tables/activity_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/pass_tables.h"
#include "tables/seven_day_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/reward_row.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/setting.h"
#include "util/table.h"

// One day of either package.
class AwardState : public ComponentBase {
 public:
  void Refresh(int32_t day, const DRActivitySignIn& row, int32_t type, Action<int32_t> claim);
  void OnClickDay();

  Ref<Label> Day, Desc;
  Ref<Object> Now, Recevied;
  Ref<Image> Bg;
  Sprite CanRecevid, Normal;
  Ref<RewardRow> Item;
  DESCRIBE(Day, Desc, Now, Recevied, Bg, CanRecevid, Normal, Item)
  ACTIONS(OnClickDay)

 private:
  int32_t day_ = 0;
  Action<int32_t> claim_;  // null unless the day can be claimed
};
REGISTER(AwardState);

struct DataUIManyDaysLimitsPackage {};

class ControllerUIManyDaysLimitsPackage : public IUIDisplayDataController<DataUIManyDaysLimitsPackage> {
  Task<> OnInitDisplayData() override;
};

class UIManyDaysLimitsPackage : public UIDisplay<DataUIManyDaysLimitsPackage> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override { ShowPackage(); }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickRecevied();  // buys the package, or claims its first open day

  Ref<Object> Root, RechargeBtn;
  Prefab Item;
  Ref<Image> ReceviedBtn;
  Ref<Label> Price;
  Ref<CountdownCommon> Countdown;
  DESCRIBE(Root, RechargeBtn, Item, ReceviedBtn, Price, Countdown)
  ACTIONS(OnClickRecevied)

 private:
  void ShowPackage();
  Task<> Pay();
  Task<> Claim(int32_t day);

  bool busy_ = false;
};
SCREEN(UIManyDaysLimitsPackage);

namespace {

constexpr int32_t kPackage = Const::ManyDaysLimitsPackageId;

const DRShop& Product() {
  return *Utils::Table::Load<DRShop>(Utils::Table::Load<DRSeveralDaysReward>(kPackage)->ShopID);
}

Task<bool> Reload(bool overlay = true) {
  return Global<RechargeRewards>().RpcRechargeSevenDayRewardInfo(kPackage, overlay);
}

}  // namespace

void AwardState::Refresh(int32_t day, const DRActivitySignIn& row, int32_t type, Action<int32_t> claim) {
  const auto& package = Global<RechargeRewards>().Package(type);
  const bool taken = Global<RechargeRewards>().IsSigned(type, day);
  const bool open = !taken && package.enable() == PackageState::kRunning && day <= package.day_login();
  day_ = day;
  claim_ = open ? claim : Action<int32_t>();
  Item->Show(row.Award, taken);
  SetText(Day, "NormalActivity_Sign_Day" + std::to_string(day));
  SetText(Desc, taken ? "LevelInvest_Received" : "Common_NotReceive");
  SetObjActive(Recevied, taken);
  SetObjActive(Now, open);
  Bg->object().Get<engine::Button>().enabled = open;
  Bg->sprite = open && day == package.day_login() ? CanRecevid : Normal;
}

void AwardState::OnClickDay() { claim_(day_); }

// The function may have opened, or a day begun, since the login.
Task<> ControllerUIManyDaysLimitsPackage::OnInitDisplayData() {
  const bool loaded = co_await Reload();
  if (!loaded) CallOff();
}

void UIManyDaysLimitsPackage::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("12-17");
  Utils::Setting::Set(Const::LocalSettingKey::ManyDaysLimitsPackge, Utils::TimeHelp::CurTime());
  Global<LocalSave>().Set(&SaveData::IsOpenManyDaysLimitsPackge, true);
  Global<RechargeRewards>().ManyDaysLimitsPackge.Changed.Add(this, &UIManyDaysLimitsPackage::ShowPackage);
}

void UIManyDaysLimitsPackage::ShowPackage() {
  const auto& package = Global<RechargeRewards>().Package(kPackage);
  const bool onSale = package.enable() == PackageState::kNotBought;
  SetObjActive(RechargeBtn, onSale);
  SetObjActive(ReceviedBtn, !onSale);
  ReceviedBtn->grey = Global<RechargeRewards>().FirstUnclaimedDay(kPackage) == 0;
  SetText(Price, "recharge_seven_day_price", Utils::Game::GetGoodsPrice(Product()));

  Countdown->Stop();
  if (package.rest_time() > Utils::TimeHelp::CurTime())
    Countdown->SetCountDown(package.rest_time(), {this, [] { Spawn(Reload(false)); }});
  SetObjActive(Countdown, Countdown->Running());

  int32_t day = 0;
  FillFrom<AwardState>(*Root, Item, DaysOfPackage(kPackage),
                       [&](AwardState& cell, const DRActivitySignIn* row) {
                         cell.Refresh(++day, *row, kPackage, {this, &UIManyDaysLimitsPackage::Claim});
                       });
  UpdateRedHot(RedDotType::ManyDaysLimitsPackage);
}

Task<> UIManyDaysLimitsPackage::OnClickRecevied() {
  const auto& rewards = Global<RechargeRewards>();
  if (rewards.Package(kPackage).enable() == PackageState::kNotBought)
    co_await Pay();
  else if (const int32_t day = rewards.FirstUnclaimedDay(kPackage); day > 0)
    co_await Claim(day);
}

Task<> UIManyDaysLimitsPackage::Pay() {
  if (busy_) co_return;
  const BusyScope busy(busy_);
  co_await Global<Purchases>().Buy(Product());
}

Task<> UIManyDaysLimitsPackage::Claim(int32_t day) {
  if (busy_) co_return;
  const BusyScope busy(busy_);
  co_await Global<RechargeRewards>().RpcGetRewardRechargeSevenDay(day, kPackage);
}
