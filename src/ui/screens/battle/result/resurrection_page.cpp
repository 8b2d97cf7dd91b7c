// The question after the first hero has fallen: go on for a video, for revive coins or for diamonds, or lose
// the battle, which stands still meanwhile. The server counts every revive. The countdown only urges; the
// page stays until the player has decided.
#include "battle/scene/battle_popup.h"
#include "battle/scene/pass_rule.h"
#include "battle/scene/revival.h"
#include "data/levels/levels.h"
#include "data/player/local_save.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/tips.h"
#include "platform/channel_logic.h"
#include "platform/goods_events.h"
#include "ui/screens/battle/hud/hud_part.h"
#include "ui/widgets/month_card_widgets.h"
#include "util/debugger.h"
#include "util/short_text.h"

namespace {

using Const::TableDefine::ConstType;

constexpr const char* kReviveAd = "AdType_Resurrection";

void ReportBuyClick(int32_t item) { ChannelLogic::ReportSpendClick(item, "复活"); }

}  // namespace

// One way back into the fight. The paid one costs revive coins while the player has enough, else diamonds.
class ResurrectionButton : public GameComponent {
 public:
  ENUM(BtnType, Normal, AD);

  void Refresh();
  int32_t CostItem() const { return CostCoin ? Const::CoinID : Const::DiamondID; }

  BtnType curType = BtnType::Normal;
  Ref<Object> CoinIcon, DiamondIcon;
  Ref<Label> CostLabel;
  float offset = 125;  // from the middle, when both buttons show
  bool CostCoin = true;
  int32_t CostValue = 0;
  DESCRIBE(curType, CoinIcon, DiamondIcon, CostLabel, offset)
};
REGISTER(ResurrectionButton);

void ResurrectionButton::Refresh() {
  const bool has_ad = Revival::HasAdResurrection();
  if (curType == BtnType::AD) {
    object().SetActive(has_ad);
    object().SetLocalPosition({-offset, 0});
    if (has_ad) ChannelLogic::GoogleEvent("adReward_show", {{"ad_name", kReviveAd}});
    return;
  }
  object().SetLocalPosition({has_ad ? offset : 0, 0});
  const int64_t coins = Global<Wallet>().GetItemCount(Const::CoinID);
  CostCoin = coins >= Revival::GetResurrectionNeed(true);
  CostValue = Revival::GetResurrectionNeed(CostCoin);
  SetObjActive(CoinIcon, CostCoin);
  SetObjActive(DiamondIcon, !CostCoin);
  const std::string price = std::to_string(CostValue);
  SetTextEx(CostLabel, CostCoin ? price + "/" + std::to_string(coins) : Utils::Text::Times(price));
}

class ResurrectionPage : public HudPart {
 public:
  void InitData() override {
    TheBattle().OnOpenResurrectionEvent.Add(this, &ResurrectionPage::OnOpenResurrectionEvent);
    Global<Levels>().LevelRevive.Changed.Add(Owner(*this), [this](auto&) { FollowRecord(); });
    if (TheBattle().GameOver)
      Spawn(OnOpenResurrectionEvent());  // a continued fight, in which he lies already
  }
  void Show() override;
  void Hide() override;

  Task<> OnClickAD();
  Task<> OnClickOK(Ref<ResurrectionButton> button);
  void OnClickClose();

  Ref<Label> timeLabel;
  std::vector<Ref<ResurrectionButton>> buttons;
  Ref<MonthCardTips> monthCardobj;  // recommends the card that skips videos
  DESCRIBE(timeLabel, buttons, monthCardobj)
  ACTIONS(OnClickAD, OnClickOK, OnClickClose)

 private:
  Task<> OnOpenResurrectionEvent();
  Task<bool> Revive(ResurrectionType type);
  void FollowRecord();
  void Update() override;
  bool Asking() const;

  BattlePopup popup_;
  double deadline_ = 0;  // real time
  bool paying_ = false;
};
REGISTER(ResurrectionPage);

Task<> ResurrectionPage::OnOpenResurrectionEvent() {
  co_await Delay(Const::GetTableFloatConst(ConstType::ResurrectionDelayTime));
  if (!Battle::Instance() || !TheBattle().GameOver || TheBattle().Settlement) co_return;
  if (InBattle<PassRule>().Passed())
    TheBattle().PassLevel();  // the last enemy has fallen, too
  else
    Show();
}

void ResurrectionPage::Show() {
  deadline_ = Now().real + Const::GetTableConst(ConstType::RebornTime);
  popup_.Open(BattlePopup::Kind::Revive);
  HudPart::Show();
  FollowRecord();
  if (!Asking() || !TheBattle().GameOver) return;
  monthCardobj->InitInfo(Const::TableDefine::MonthCardBannerType::UIBattleRevive,
                         {.HasAdResurrection = Revival::HasAdResurrection()});
  Update();
  Global<LocalSave>().SetDeadState(true);
  ChannelLogic::SendShuShuPageEvent("1-5");
  ChannelLogic::SendShuShuEvent("GamePpropsPurchases_show",
                                {{"GamePpropsPageID", "1-5"}, {"GamePpropsPageName", "复活页面"}});
}

void ResurrectionPage::Hide() {
  popup_.Close();
  HudPart::Hide();
}

bool ResurrectionPage::Asking() const {
  return object().Active() && Battle::Instance() && !TheBattle().Settlement;
}

void ResurrectionPage::Update() {
  if (!Asking()) return Hide();
  timeLabel->text = std::to_string(std::max(0, int32_t(std::ceil(deadline_ - Now().real))));
}

Task<bool> ResurrectionPage::Revive(ResurrectionType type) {
  if (!Asking()) co_return false;
  paying_ = true;
  const bool granted = co_await Global<Levels>().RpcLevelRevive(int32_t(type));
  paying_ = false;
  if (!granted || !Asking()) co_return false;
  Hide();
  InBattle<Revival>().Resurrection(type);
  co_return true;
}

// The player's records are read again after a lost answer, when they show whether the server has taken the
// price, and at midnight, which brings new videos.
void ResurrectionPage::FollowRecord() {
  if (paying_ || !Asking() || !TheBattle().GameOver) return;
  const auto owed = InBattle<Revival>().OwedRevive();
  if (!owed) {
    for (const Ref<ResurrectionButton>& button : buttons) button->Refresh();
    return;
  }
  Hide();
  InBattle<Revival>().Resurrection(*owed);
}

Task<> ResurrectionPage::OnClickAD() {
  const bool watched = co_await ChannelLogic::PlayVedio(kReviveAd);
  if (watched) co_await Revive(ResurrectionType::AD);
}

Task<> ResurrectionPage::OnClickOK(Ref<ResurrectionButton> button) {
  const bool coins = button->CostCoin;
  if (Global<Wallet>().GetItemCount(button->CostItem()) < button->CostValue) {
    if (coins)
      Utils::Debugger::Log("复活币不足!");
    else
      Utils::UI::OpenUITips("Tips_DiamondNotEnough", true);
    button->Refresh();
    co_return;
  }
  ReportBuyClick(button->CostItem());
  const bool revived = co_await Revive(coins ? ResurrectionType::Coin : ResurrectionType::Diamond);
  if (revived && coins) ReportBuyClick(Const::CoinID);
}

void ResurrectionPage::OnClickClose() {
  TheBattle().PassFail();
  Hide();
}
