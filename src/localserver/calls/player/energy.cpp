// Energy: it grows with time, and some can be bought each day for diamonds or a watched video.
#include "data/player/energy_rules.h"
#include "errors.pb.h"
#include "framework/constants.h"
#include "localserver/records.h"
#include "localserver/store.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "task.pb.h"
#include "user.pb.h"

namespace localserver {
namespace {

using proto::user::UserEnergeInfo;

// Credits energy that has grown with time, was bought for diamonds or was earned by a video; the
// payload of rpc_buy_energe picks which. UserEnergeInfo holds the day's two purchase counts and
// the time up to which growth is credited, while the energy itself lies in the wallet. Spend also
// calls RefillEnergy before energy is paid, so growth is settled first.
void BuyForDiamonds(CallContext& call) {
  auto& info = call.player.Change<UserEnergeInfo>();
  const EnergyOffer offer = NextDiamondOffer(info);
  if (offer.left < 1) throw Refusal(proto::errors::TimesMaxLimit);
  Spend(call, {{Const::DiamondID, offer.diamonds}}, "BuyEnergy");
  // The offer was copied before this count rises, so the energy granted below belongs to the price
  // just paid.
  info.set_times_gem(info.times_gem() + 1);
  Grant(call, {{Const::EnergyID, offer.energy}}, "BuyEnergy");
  CountTasks(call, proto::task::AdAndBuyEnergeCount, 1);
}

void TakeForVideo(CallContext& call) {
  auto& info = call.player.Change<UserEnergeInfo>();
  const EnergyOffer offer = NextVideoOffer(info);
  if (offer.left < 1) throw Refusal(proto::errors::TimesMaxLimit);
  info.set_times_ad(info.times_ad() + 1);
  Grant(call, {{Const::EnergyID, offer.energy}}, "AdEnergy");
  CountTasks(call, proto::task::AdAndBuyEnergeCount, 1);
}

// Clients often ask for what has grown: that is never refused.
std::string BuyEnergy(CallContext& call) {
  struct {
    std::string_view by;
    void (*credit)(CallContext&);
  } constexpr kWays[] = {{"time", RefillEnergy}, {"gem", BuyForDiamonds}, {"ad", TakeForVideo}};
  for (auto& way : kWays)
    if (way.by == call.payload) {
      way.credit(call);
      return Record<UserEnergeInfo>(call);
    }
  throw Refusal(proto::errors::BadInput);
}

void Begin(CallContext& call) {
  // Growth counts from now. From a last_time of 0, the first refill would find the energy full.
  if (auto* energy = call.player.New<UserEnergeInfo>()) energy->set_last_time(call.now);
}

// Clears the day's counts but leaves last_time alone, so an interval that has begun runs on over
// the change of day.
void NewDay(CallContext& call) {
  auto& energy = call.player.Change<UserEnergeInfo>();
  energy.set_fresh_date(DateText(call.now));
  energy.clear_times_ad();
  energy.clear_times_gem();
}

constexpr CallRow kCalls[] = {
    {"rpc_get_energe_info", Record<UserEnergeInfo>},
    {"rpc_buy_energe", BuyEnergy},
};
constexpr StorageRow kStorage[] = {{"user", ListRecord<UserEnergeInfo>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage, .begin = Begin, .new_day = NewDay);

// One point for every interval since the last one, up to the cap.
void RefillEnergy(CallContext& call) {
  const int64_t energy = call.player.Get<Wallet>().amounts.Get(std::to_string(Const::EnergyID));
  const int64_t most = EnergyCap(Privilege(call, Const::TableDefine::PrivilegeType::PhysicalLimit));
  const int64_t interval = EnergyInterval();
  int64_t last = call.player.Get<UserEnergeInfo>().last_time();
  if (last > call.now)  // the clock was wrong, and has been set right
    call.player.Change<UserEnergeInfo>().set_last_time(last = call.now);
  // Whole intervals only; the rest stays for later. With an interval of 600, last 1000 and now
  // 2300, this gives 2 points and last_time becomes 2200, so 100 seconds are kept.
  const int64_t points = (call.now - last) / interval;
  // When full, last_time moves to now even with no points, so no growth is saved up at the cap.
  // With 28 energy, a cap of 30 and 5 points, 2 are granted and 3 lapse.
  const bool full = energy + points >= most;
  if (points == 0 && !full) return;
  call.player.Change<UserEnergeInfo>().set_last_time(full ? call.now : last + points * interval);
  // Energy may already exceed the cap, for instance after a purchase; then nothing is added and
  // nothing is taken away.
  if (energy < most) Grant(call, {{Const::EnergyID, int32_t(std::min(points, most - energy))}}, "EnergyTime");
}

}  // namespace localserver
