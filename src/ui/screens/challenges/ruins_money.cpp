// The currency strip of the ruins: diamonds, medals and coins. The server sends no reward notice for the last
// two, so the map's strip announces what they gain.
#include "data/challenges/ruins.h"
#include "data/challenges/ruins_rules.h"
#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "ui/framework/item_info.h"
#include "ui/framework/screen.h"
#include "user.pb.h"
#include "util/short_text.h"

class RuinsCommonMoney : public ComponentBase {
 public:
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override { Refresh(); }
  void OnClickMoney(int32_t index);  // explains it

  std::vector<Ref<Label>> topMoneyNums;  // diamonds, medals, coins
  bool announces = false;                // only one of the strips that are open together does
  DESCRIBE(topMoneyNums, announces)
  ACTIONS(OnClickMoney)

 private:
  void CpnStart() override;
  void Refresh();

  int32_t lastMedal = 0, lastCoin = 0, lastReset = 0;
};
REGISTER(RuinsCommonMoney);

void RuinsCommonMoney::CpnStart() {
  auto& info = Global<Ruins>().ruinsInfo;
  lastMedal = info->medal();
  lastCoin = info->explorecoin();
  lastReset = info->season().resetcount();
  info.Changed.Add(*this, [this](const auto&) { Refresh(); });
  Refresh();
}

void RuinsCommonMoney::OnClickMoney(int32_t index) {
  constexpr int32_t kItems[] = {Const::DiamondID, ruins::MedalId, ruins::CoinId};
  Utils::UI::OpenItemInfo(kItems[index], topMoneyNums.at(size_t(index))->object());
}

void RuinsCommonMoney::Refresh() {
  if (!Global<Ruins>().ruinsInfo.Loaded()) return;  // a new login is under way
  const auto& info = *Global<Ruins>().ruinsInfo;
  SetTextEx(topMoneyNums.at(0), Utils::Text::Amount(Global<Wallet>()->gem));
  SetTextEx(topMoneyNums.at(1), std::to_string(info.medal()));
  SetTextEx(topMoneyNums.at(2), std::to_string(info.explorecoin()));

  IntMap gains;
  if (info.medal() > lastMedal) gains.Add(ruins::MedalId, info.medal() - lastMedal);
  if (info.explorecoin() > lastCoin) gains.Add(ruins::CoinId, info.explorecoin() - lastCoin);
  lastMedal = info.medal();
  lastCoin = info.explorecoin();
  const bool anew = std::exchange(lastReset, info.season().resetcount()) != info.season().resetcount();
  if (announces && !anew) Global<Rewards>().ShowUIAward(gains);  // the first coins of a run are no gain
}
