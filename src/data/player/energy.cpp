#include "data/player/energy.h"

#include "consts.pb.h"
#include "data/core/ask.h"
#include "data/offers/privileges.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "platform/goods_events.h"
#include "user.pb.h"
#include "util/time_help.h"

using namespace Const::TableDefine;

namespace {
constexpr int kLate = 5;          // seconds that the server gets to see it too
constexpr double kPatience = 10;  // between two questions
}  // namespace

int32_t Energy::EnergeMax() const {
  return Const::GetTableConst(ConstType::MaxEnergy) +
         int32_t(Global<Privileges>().GetPrivilege(PrivilegeType::PhysicalLimit));
}
int32_t Energy::EnergeInterval() const { return Const::GetTableConst(ConstType::EnergeInterval); }

bool Energy::CountsAreOfToday() const {
  return !Utils::TimeHelp::AnotherDay(Utils::TimeHelp::GetServerInfoTimeStamp(EnergeInfo->fresh_date()));
}

Energy::Offer Energy::DiamondOffer() const {
  using namespace proto::consts;
  const int32_t bought = CountsAreOfToday() ? EnergeInfo->times_gem() : 0;
  return {.energy = Const::GetTableConst(GemBuyEnergeNum),
          .diamonds = Const::GetTableConst(GemBuyInitEnerge) + bought * Const::GetTableConst(GemBuyAddEnerge),
          .left = Const::GetTableConst(GemBuyEnergeLimit) - bought};
}

Energy::Offer Energy::VideoOffer() const {
  const int32_t watched = CountsAreOfToday() ? EnergeInfo->times_ad() : 0;
  return {.energy = Const::GetTableConst(proto::consts::ADBuyEnergeNum),
          .left = Const::GetTableConst(proto::consts::ADBuyEnergeLimit) - watched};
}

Task<bool> Energy::PrcBuyEnerge(std::string type) {
  const Call call{"rpc_buy_energe", type, type != "time"};
  TextMap event = ChannelLogic::GoodsPairs(Const::DiamondID, "体力");
  std::exception_ptr failure;
  std::string why;
  try {
    const auto info = co_await AskOrThrow<proto::user::UserEnergeInfo>(call);
    // The purse's message may have come before the answer, or comes after it.
    Global<Wallet>().ReceiveInfo->Immediately = true;
    Global<Wallet>().RefreshWalle();
    if (info) EnergeInfo.Store(*info);
  } catch (const std::exception& e) {
    failure = std::current_exception();
    why = e.what();
  }
  if (type == "gem") {
    event.Set(failure ? "BuyFailedReason" : "is_dayshop", failure ? why : "false");
    ChannelLogic::SendShuShuEvent(
        failure ? "GamePpropsPurchases_BuyFailed" : "GamePpropsPurchases_BuySuccess", event);
  }
  if (failure) ProcessServerException(call.id, call.payload.text, failure, call.overlay);
  co_return !failure;
}

void Energy::UpdateEnergeGain() {
  const int64_t now = Utils::TimeHelp::CurTime(), last = EnergeInfo->last_time();
  if (now == 0 || last == 0 || now <= last + EnergeInterval() + kLate) return;
  if (Global<Wallet>()->energe >= EnergeMax() || Now().game <= *asked_ + kPatience) return;
  *asked_ = Now().game;
  Spawn(PrcBuyEnerge("time"));
}
