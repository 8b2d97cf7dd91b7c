// The payback screen, a slot machine. The player picks a tier in which his purchases have earned a chance,
// stakes diamonds, and gets back a multiple of them.
#include "activity.pb.h"
#include "data/activities/activities.h"
#include "data/activities/payback.h"
#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "data/player/wallet.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/store_products.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/shop/slot_strip.h"
#include "ui/widgets/draw.h"
#include "ui/widgets/tabs.h"
#include "util/short_text.h"
#include "util/text.h"

using Const::TableDefine::FestivalActivityType;
using Utils::UI::OpenUITips;

// The slider with which the stake is chosen.
class RechargeRebatesBaseInfo : public ComponentBase {
 public:
  void SetData(const DRPayback& tier);
  int32_t CurNum() const { return int32_t(slider->Value()); }
  bool IsEnough() const { return CanPay({{Const::DiamondID, CurNum()}}); }
  void OnValueChanged();
  void OnMax() { slider->SetValue(slider->Most()); }
  void OnMin() { slider->SetValue(slider->Least()); }

  Ref<Label> curNum, minNum, maxNum;
  Ref<Slider> slider;
  DESCRIBE(curNum, minNum, maxNum, slider)
  ACTIONS(OnValueChanged, OnMax, OnMin)

 private:
  void CpnAwake() override;
};
REGISTER(RechargeRebatesBaseInfo);

struct RechargeRebatesModel {
  const DRPaybackGacha* table = nullptr;
  int32_t index = 0;
  bool isLast = false;
};

// A line of the odds: three equal symbols and what they pay.
class RechargeRebatesPrefab : public OSAItem<RechargeRebatesModel> {
 public:
  void UpdateViews() override;

  std::vector<Ref<RechargePoolPrefab>> prefablist;
  Ref<Label> num;
  Ref<Object> lineObj;
  DESCRIBE(prefablist, num, lineObj)
};
CELL(RechargeRebatesModel, RechargeRebatesPrefab);

struct DataUIRechargeRebates {};
using ControllerUIRechargeRebates = EmptyController<DataUIRechargeRebates>;

class UIRechargeRebates : public UIDisplay<DataUIRechargeRebates> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickDrewBtn();
  void OpenTips() { tipsObj->SetActive(!tipsObj->Active()); }

  Ref<OSAGridAdapter> itemlist;
  Ref<CountdownCommon> countdown;
  Ref<Label> drewTimes, tierHint;
  Ref<Tabs> togglelist;  // a tab's id is the position of its tier
  Ref<RechargeRebatesBaseInfo> baseinfo;
  std::vector<Ref<DailyDiscountsScrollEff>> scrollEff;
  Ref<Object> maskObj, tipsObj;
  Ref<Image> titleBg, draw;
  std::vector<Sprite> titlesprite;  // by tier
  DESCRIBE(itemlist, countdown, drewTimes, tierHint, togglelist, baseinfo, scrollEff, maskObj, tipsObj,
           titleBg, draw, titlesprite)
  ACTIONS(OnClickDrewBtn, OpenTips)

 private:
  void InitInfo();
  void OnActivityEnd();
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;  // chances run out
  void OnClickToggle(int32_t index);
  void UpdateInfo();
  void UpdateItemList();
  const DRPayback* Tier() const;  // null without an activity
  int32_t Chances() const;
  Task<bool> Stake();
  Task<> Spin();

  int32_t activity_ = 0, curindex = 0;
  Row<DRPaybackGacha> result_;  // of the last draw, and what it paid
  int32_t payout_ = 0;
  std::vector<const DRPayback*> paybackList;
};
SCREEN(UIRechargeRebates);

namespace {

constexpr float kPauseAfterSpin = 1;
constexpr double kCent = 0.01;  // a tier ends below the price at which the next begins
constexpr int64_t kLongestCountdown = 365 * Utils::TimeHelp::day;  // a later end is as good as none

}  // namespace

void RechargeRebatesBaseInfo::CpnAwake() {
  Global<Wallet>().OnItems(Owner(this), {Const::DiamondID}, [this] { OnValueChanged(); });
}

void RechargeRebatesBaseInfo::SetData(const DRPayback& tier) {
  slider->SetRange(float(tier.MinDiamond), float(tier.MaxDiamond));
  OnMin();
  SetTextEx(minNum, std::to_string(tier.MinDiamond));
  SetTextEx(maxNum, std::to_string(tier.MaxDiamond));
  OnValueChanged();
}

void RechargeRebatesBaseInfo::OnValueChanged() {
  SetTextEx(curNum,
            Utils::String::GetColorString(std::to_string(CurNum()), IsEnough() ? "#FFFFFF" : "#FF0000"));
}

void RechargeRebatesPrefab::UpdateViews() {
  for (auto& symbol : prefablist) symbol->SetData(data->index);
  SetTextEx(num, Utils::Text::Times(engine::ToText(data->table->Times)));
  SetObjActive(lineObj, !data->isLast);
}

void UIRechargeRebates::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("14-1");
  UpdateItemList();
  InitInfo();
}

void UIRechargeRebates::InitInfo() {
  const OpenActivity activity = Global<Activities>().Open(FestivalActivityType::PayBack);
  if (!activity.row) return;
  activity_ = activity.id;
  paybackList = Utils::Table::Group(&DRPayback::Group, activity.row->RelatId);
  std::vector<TabInfo> tabs;
  for (int32_t index = 0; index < std::ssize(paybackList); ++index)
    tabs.push_back({index, "Activity_PaybackTier" + std::to_string(index + 1), {RedDotType::PayBack}});
  togglelist->SetTabs(std::move(tabs), {this, &UIRechargeRebates::OnClickToggle});
  countdown->SetCountDown(activity.end, {this, &UIRechargeRebates::OnActivityEnd});
  SetObjActive(countdown, activity.end - Utils::TimeHelp::CurTime() < kLongestCountdown);
}

void UIRechargeRebates::OnActivityEnd() {
  if (Global<Activities>().Open(FestivalActivityType::PayBack).row) return InitInfo();
  Global<Functions>().RefreshFuncUnlock.Raise(Const::TableDefine::Function::Payback, 1);
  CloseSelf();
}

void UIRechargeRebates::OnClickToggle(int32_t index) {
  curindex = index;
  UpdateInfo();
  for (auto& strip : scrollEff) Spawn(strip->SetPayBackData(false, 0));
  SetPicture(*titleBg, titlesprite, curindex);
}

const DRPayback* UIRechargeRebates::Tier() const {
  return curindex < std::ssize(paybackList) ? paybackList[size_t(curindex)] : nullptr;
}

int32_t UIRechargeRebates::Chances() const {
  const auto open = Global<Payback>().GetOpenPayBackGachas();
  return open && Tier() ? GetTimes(Find(open->gacha_info(), Tier()->Id)) : 0;
}

void UIRechargeRebates::OnUpdate1S(float) {
  SetTextEx(drewTimes, std::to_string(Chances()));
  draw->grey = Chances() < 1;
}

void UIRechargeRebates::UpdateInfo() {
  if (!Tier()) return;
  baseinfo->SetData(*Tier());
  OnUpdate1S(0);
  if (const auto& range = Tier()->Amount; curindex + 1 < std::ssize(paybackList))
    SetText(tierHint, "Activity_PaybackHint", Utils::Game::MoneyText(range.at(0)),
            Utils::Game::MoneyText(range.at(1) - kCent));
  else
    SetText(tierHint, "Activity_PaybackHintTop", Utils::Game::MoneyText(range.at(0)));
}

// The table's last row is the spin without a match, which has no line.
void UIRechargeRebates::UpdateItemList() {
  std::vector<RechargeRebatesModel> lines;
  for (const DRPaybackGacha& row : Utils::Table::LoadAll<DRPaybackGacha>())
    lines.push_back({&row, int32_t(lines.size())});
  if (!lines.empty()) lines.pop_back();
  if (!lines.empty()) lines.back().isLast = true;
  itemlist->SetItems(std::move(lines));
}

Task<> UIRechargeRebates::OnClickDrewBtn() {
  if (Chances() < 1) co_return OpenUITips("Tips_CountNotEnough", true);
  if (!CanPayOrToast({{Const::DiamondID, baseinfo->CurNum()}}, "Tips_DiamondNotEnough")) co_return;
  const DrawSteps steps{.ask = [this] { return Stake(); },
                        .animate = [this] { return Spin(); },
                        .won = [this] { return IntMap{{Const::DiamondID, payout_}}; }};
  co_await PlayDraw(*this, steps);
}

Task<bool> UIRechargeRebates::Stake() {
  const int32_t stake = baseinfo->CurNum();
  const auto answer = co_await Global<Payback>().RepReceiveActivityPaybackAward(activity_, Tier()->Id, stake);
  if (!answer) co_return false;
  result_ = Utils::Table::Load<DRPaybackGacha>(answer->result_id());
  payout_ = PayoutOf(*result_, stake);
  co_return true;
}

Task<> UIRechargeRebates::Spin() {
  SetObjActive(maskObj, true);
  Global<GameSession>().gameData->tempPayback.clear();
  std::vector<Task<>> runs;
  for (auto& strip : scrollEff) runs.push_back(strip->SetPayBackData(true, result_->Id));
  for (auto& run : runs) co_await run;
  co_await Delay(kPauseAfterSpin);
  SetObjActive(maskObj, false);
  UpdateInfo();
  UpdateRedHot(RedDotType::PayBack);
}
