/*
 * Lets energy grow with time and sells more of it. Growth and purchases both go through
 * rpc_buy_energe, whose answer replaces the record in Take. UpdateEnergeGain compares the wallet
 * with the last frame to notice when energy falls below the cap.
 */
#include "data/player/energy.h"

#include "data/core/loads.h"
#include "data/offers/privileges.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "platform/goods_events.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace {
constexpr int kLate = 5;               // seconds that the server gets to see it too
constexpr int64_t kPatience = 60'000;  // milliseconds between two questions
}  // namespace

int32_t Energy::EnergeMax() const {
  return EnergyCap(Global<Privileges>().GetPrivilege(Const::TableDefine::PrivilegeType::PhysicalLimit));
}
int32_t Energy::EnergeInterval() const { return EnergyInterval(); }

// Without purchases when the record is one of an earlier day.
proto::user::UserEnergeInfo Energy::Today() const {
  using namespace Utils::TimeHelp;
  if (AnotherDay(GetServerInfoTimeStamp(EnergeInfo->fresh_date()))) return {};
  return *EnergeInfo;
}
EnergyOffer Energy::DiamondOffer() const { return NextDiamondOffer(Today()); }
EnergyOffer Energy::VideoOffer() const { return NextVideoOffer(Today()); }

Task<bool> Energy::PrcBuyEnerge(std::string type) {
  const Call call{"rpc_buy_energe", type, true};
  TextMap event = ChannelLogic::GoodsPairs(Const::DiamondID, "体力");
  std::exception_ptr failure;
  std::string why;
  try {
    // The failure is kept rather than handled in the catch block, so that the event with its
    // reason goes out first.
    co_await AskAndReadOrThrow({call, [this](const std::string& json) { Take(json); }});
  } catch (const std::exception& e) {
    failure = std::current_exception();
    why = e.what();
  }
  if (type == "gem") {
    event.Set(failure ? "BuyFailedReason" : "is_dayshop", failure ? why : "false");
    ChannelLogic::SendShuShuEvent(
        failure ? "GamePpropsPurchases_BuyFailed" : "GamePpropsPurchases_BuySuccess", event);
  }
  if (failure) ProcessServerException(call, failure);
  co_return !failure;
}

void Energy::Take(const std::string& json) { EnergeInfo.Store(FromJson<proto::user::UserEnergeInfo>(json)); }

void Energy::UpdateEnergeGain() {
  const int64_t now = Utils::TimeHelp::CurTime();
  if (now == 0 || EnergeInfo->last_time() == 0) return;
  const auto is_due = [&] { return now > EnergeInfo->last_time() + EnergeInterval() + kLate; };
  // had_ is renewed before the early return below, so a fall below the cap is seen in exactly one
  // frame.
  const int64_t has = Global<Wallet>()->energe, had = std::exchange(*had_, has);
  if (has == had && !is_due()) return;
  const int64_t most = EnergeMax();
  // With a cap of 30, going from 30 to 25 restarts the clock; otherwise the time spent full would
  // count as growth.
  if (had >= most && has < most)  // the next point is on its way from now on
    EnergeInfo.Change([now](auto& info) { info.set_last_time(now); });
  // is_due is asked again because last_time may just have moved. asked_ is set before sending, so
  // a slow or failed request isn't repeated in every frame.
  if (has >= most || !is_due() || Now().unix_ms <= *asked_ + kPatience) return;
  *asked_ = Now().unix_ms;
  Spawn(Load({"rpc_buy_energe", "time"}, [this](const std::string& json) {
    Global<Wallet>().RefreshWalle();  // no bolts fly for it
    Take(json);
  }));
}
