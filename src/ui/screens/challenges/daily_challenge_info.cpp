#include "ui/screens/challenges/daily_challenge_info.h"

#include "battle/scene/popup_parameters.h"
#include "data/activities/activities.h"
#include "data/challenges/daily_levels.h"
#include "data/core/server_connection.h"
#include "data/levels/level_entry.h"
#include "data/levels/levels.h"
#include "data/player/functions.h"
#include "data/player/local_save.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "framework/enumerations/levels.h"
#include "framework/message_box.h"
#include "framework/tips.h"
#include "platform/goods_events.h"
#include "tables/level_tables.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/screens/common/common_info.h"
#include "ui/screens/common/cost_common.h"
#include "user.pb.h"
#include "util/short_text.h"
#include "util/text.h"
#include "util/time_help.h"

REGISTER(DailyChallengeBtn);
REGISTER(DailyChallengeInfo);

namespace {

using Const::TableDefine::Function;
using Utils::Table::Load;

constexpr LevelType kType = LevelType::DailyChallenge;

bool MayBuyAttempt() {
  const auto rules = Utils::Game::GetLevelTypeTable(kType);
  return rules && Global<DailyLevels>().LevelTypeBuyTimes(kType) < rules->PayTimes;
}

}  // namespace

bool DailyChallengeBtn::FuncUnlock() const {
  return !isSweepBtn || (Global<Functions>().FuncUnLock(Function::DailyChallenge_Sweep) &&
                         Global<DailyLevels>().LevelTypeCanSweep(kType));
}

void DailyChallengeBtn::CpnAwake() {
  SetTextEx(price, Utils::Text::Times(Utils::Game::GetLevelCountPrice(kType)));
}

void DailyChallengeBtn::SetBuyBtn(bool buy) {
  if (isSweepBtn) object().SetActive(!buy && FuncUnlock());
  SetObjActive(normalText, !buy);
  SetObjActive(buyBtn, buy);
}

void DailyChallengeBtn::HideBtn() {
  object().SetActive(FuncUnlock());
  SetObjActive(normalText, false);
  SetObjActive(buyBtn, false);
}

void DailyChallengeInfo::CpnStart() {
  ChannelLogic::SendShuShuPageEvent("1-9");
  for (const Ref<DailyChallengeBox>& chest : dailyChallengeBoxs) chest->dailyDouble = dailyDouble;
  if (dailyDouble)  // it may show a chest of yesterday
    Global<ServerConnection>().Renewed.Add(dailyDouble.Get(), &DailyChallengeDouble::CloseDouble);
  Global<DailyLevels>().DailyInfo.Changed.Add(this, &DailyChallengeInfo::InitInfo);
  Global<Activities>().ActivityInfoList.Changed.Add(this, &DailyChallengeInfo::InitInfo);
  InitInfo();
}

void DailyChallengeInfo::OnUpdate1S(float) { ShowCountdown(); }

void DailyChallengeInfo::ShowCountdown() {
  using namespace Utils::TimeHelp;
  SetText(timeLabel, "dailychallenge_refresh_countdown",
          CountDownFullTimeToString(GetAfterDawnTime() - CurTime()));
}

void DailyChallengeInfo::InitInfo() {
  ShowCountdown();
  TimeTable = Utils::Game::GetLevelSpecialTime(kType);
  SetObjActive(doubleAward, Global<Functions>().FuncUnLock(Function::DailyChallenge) &&
                                Global<Activities>().Doubles(int32_t(kType)));
  UpdateChallengeCount();
  for (size_t i = 0; i < LevelBufImgs.size(); ++i) {
    const auto rule =
        TimeTable && i < TimeTable->Term.size() ? Load<DRLeveBuff>(TimeTable->Term[i]) : nullptr;
    SetObjActive(LevelBufImgs[i], bool(rule));
    if (rule) SetPicture(*LevelBufImgs[i], *rule, "Icon");
  }
  const int32_t energy = TimeTable ? Utils::Game::GetLevelCostEnergy(TimeTable->LevelID) : 0;
  SetTextEx(CostLabel, Utils::Text::Times(energy));
  CostLabel->object().parent()->SetActive(energy > 0);
  if (!TimeTable) return;
  SetText(levelName, Load<DRLevel>(TimeTable->LevelID)->Name);
  for (int32_t i = 0; i < std::ssize(dailyChallengeBoxs); ++i) dailyChallengeBoxs[i]->SetData(i, *TimeTable);
}

void DailyChallengeInfo::UpdateChallengeCount() {
  const DailyLevels& levels = Global<DailyLevels>();
  hasCount = levels.DailyInfo.Loaded() && levels.TriesLeft(kType) > 0;
  if (!levels.DailyInfo.Loaded()) {
    fightBtn->HideBtn();
    sweepBtn->HideBtn();
    return;
  }
  SetText(tips, "dailychallenge_remaining", levels.TriesLeft(kType));
  fightBtn->SetBuyBtn(!hasCount && !IsPaid());
  fightBtn->object().Get<UILogicButton>().SetButtonState(hasCount || IsPaid() || MayBuyAttempt());
  sweepBtn->SetBuyBtn(!hasCount);
  if (hasCount) return;
  ChannelLogic::SendShuShuEvent("GamePpropsPurchases_show",
                                {{"GamePpropsPageID", "1-27"}, {"GamePpropsPageName", "购买每日挑战次数"}});
}

// ---- The day's rules

void DailyChallengeInfo::CheckBuffTip() {
  if (!Global<Functions>().FuncUnLock(Function::DailyChallenge)) return;
  auto& save = Global<LocalSave>();
  if (!Utils::TimeHelp::AnotherDay(save->BuffInfoWindow)) return;
  save.Set(&SaveData::BuffInfoWindow, Utils::TimeHelp::CurTime());
  OpenBuffInfo();
}

void DailyChallengeInfo::OpenBuffInfo() {
  const auto today = Utils::Game::GetLevelSpecialTime(kType);
  if (!today) return;
  Utils::UIParameter::UIBuffInfo rules{.mode = "dailychallenge_title"};
  for (const int32_t id : today->Term)
    if (const auto rule = Load<DRLeveBuff>(id)) rules.buffList.push_back(rule);
  if (!rules.buffList.empty()) Utils::UI::OpenUI("UIBuffInfo", rules);
}

void DailyChallengeInfo::OnCheckBuffInfo(int32_t position) {
  if (!TimeTable || position >= std::ssize(TimeTable->Term)) return;
  Utils::UI::OpenUI("UICommonInfo", Utils::UIParameter::UICommonInfo{
                                        .item = LevelBufImgs.at(position)->object(),
                                        .bufftable = Load<DRLeveBuff>(TimeTable->Term[position])});
}

// ---- Attempts

bool DailyChallengeInfo::IsPaid() const {
  return TimeTable && Global<Levels>().UnusedRun() == TimeTable->LevelID;
}

bool DailyChallengeInfo::CheckFightBegin() {
  if (!hasCount) {
    OfferAttempt();
    return false;
  }
  if (!TimeTable) {
    LogWarning("GetLevelSpecialTime获取的配表为空");
    return false;
  }
  if (Global<Wallet>().GetItemCount(Const::EnergyID) >= Utils::Game::GetLevelCostEnergy(TimeTable->LevelID))
    return true;
  Utils::UI::OpenUI("UICostCommon", Utils::UIParameter::UICostCommon{});
  return false;
}

void DailyChallengeInfo::OfferAttempt() {
  if (!MayBuyAttempt()) return Utils::UI::OpenUITips("Tips_Count_NotEnough", true);
  const int32_t price = Utils::Game::GetLevelCountPrice(kType);
  if (!Global<Wallet>().CheckDiamondCost(price)) return;
  Utils::UI::OpenMsgBox({.OnOkEvent = {this, &DailyChallengeInfo::ConfirmPurchase},
                         .content = Utils::Text::GetLanguageText("dailychallenge_buynotes", price)});
}

void DailyChallengeInfo::ConfirmPurchase() {
  ChannelLogic::ReportSpendClick(Const::DiamondID, "挑战次数");
  Spawn(GemBuy());
}

Task<> DailyChallengeInfo::GemBuy() {
  const bool bought = co_await Global<DailyLevels>().RpcDayChallengeGems();
  if (bought) Global<Wallet>().RefreshWalle();
}

void DailyChallengeInfo::OnClickChallengeBtn() {
  if (!IsPaid() && !CheckFightBegin()) return;
  ChannelLogic::SendShuShuEvent("DailyChallenge_level_enter",
                                {{"challenge_levelid", std::to_string(TimeTable->LevelID)}});
  Spawn(Utils::Game::RequestEnterDailyFight(TimeTable->LevelID, TimeTable->Term));
}

Task<> DailyChallengeInfo::OnClickSweep() {
  if (!CheckFightBegin()) co_return;
  ChannelLogic::SendShuShuEvent("Sweep", {{"Sweep_Type", "DailyChanllenge"}});
  const bool swept = co_await Utils::Game::ReqeustDailySweep(TimeTable->LevelID);
  if (swept) Global<Wallet>().RefreshWalle();
}
