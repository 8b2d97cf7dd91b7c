/*
 * Claims what the player has earned on the offerwall and shows it on a screen of its own. Show
 * sets a flag that the next return from the background uses up, while ClaimEarlier has a flag for
 * each login; both lead to RpcTapJoyChange, which asks the server, reports the total and then
 * waits for the rewards.
 */
#include "data/offers/offerwall.h"

#include "data/core/ask.h"
#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "engine/host/device.h"
#include "engine/services/events.h"
#include "framework/open_ui.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "protocol/flat_json.h"

namespace {

constexpr double kRewardWait = 0.5;  // seconds after the answer in which a reward counts as the offerwall's

}  // namespace

void Offerwall::Start() {
  engine::EventOf<engine::Background>().Add(Owner(*this), [this](const engine::Background& b) {
    if (!b.entered && std::exchange(shown_, false)) Spawn(RpcTapJoyChange());
  });
}
void Offerwall::Show() {
  shown_ = true;
  ChannelLogic::ShowTapjoy();
}
void Offerwall::ClaimEarlier() {
  if (!std::exchange(*asked_, true)) Spawn(RpcTapJoyChange());
}

Task<> Offerwall::RpcTapJoyChange() {
  Global<Wallet>().ReceiveInfo->Immediately = true;
  // Taken before the request, so that a reward that comes before the answer is held too.
  HeldRewards held = Global<Rewards>().Hold();
  const auto answer = co_await AskText({"RpcTapJoyChange"});
  if (!answer) co_return;
  const std::string total = ReadTexts(*answer).Get("tapjoy");
  ChannelLogic::SetShuShuUserProperties("acc_offerwall_rewards", total, "user_set");
  ChannelLogic::SetStaticShuShuSuperProperties("acc_offerwall_rewards", total);

  // The reward is looked for once in each step; one that is already here opens its screen without
  // a wait.
  for (const double end = Now().real + kRewardWait; Now().real <= end;) {
    if (const IntMap reward = held.Take(); !reward.empty()) {
      Utils::UI::OpenUI("UITapjoyReward", Utils::UIParameter::UITapjoyReward{reward});
      co_return;
    }
    co_await NextStep();
  }
}
