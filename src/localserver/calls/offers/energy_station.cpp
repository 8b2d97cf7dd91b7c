// The energy station. Each row of the table Energy is served daily at the first second of its Time, and waits
// for a day. A bonus's id is the moment at which it was served.
#include "consts.pb.h"
#include "framework/constants.h"
#include "localserver/checks.h"
#include "localserver/wallet.h"
#include "tables/constant_tables.h"
#include "user.pb.h"
#include "util/collections.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using namespace proto::user;
using Utils::TimeHelp::day;

struct StationVisits {
  int64_t opened = 0;                          // nothing was served before
  engine::OrderedMap<int32_t, int64_t> taken;  // row → the last bonus claimed
  DESCRIBE(opened, taken)
};

struct Serving {
  const DREnergy* row;
  int64_t at;
};

// The latest serving of each row, the oldest first.
std::vector<Serving> LastServings(const CallContext& call) {
  std::vector<Serving> servings;
  for (const DREnergy& row : Utils::Table::LoadAll<DREnergy>()) {
    if (row.Time.empty()) continue;
    const int64_t today = call.now / day * day + row.Time[0];
    servings.push_back({&row, today <= call.now ? today : today - day});
  }
  Utils::Collections::StableSort(servings, &Serving::at);
  return servings;
}

int32_t Capacity() { return Const::GetTableConst(proto::consts::ChargingStationMaxStorage); }

std::vector<Serving> Waiting(CallContext& call) {
  const auto& visits = call.player.Get<StationVisits>();
  std::vector<Serving> waiting = LastServings(call);
  if (std::ssize(waiting) > Capacity()) waiting.erase(waiting.begin(), waiting.end() - Capacity());
  std::erase_if(waiting,
                [&](auto& s) { return s.at <= std::max(visits.opened, visits.taken.Get(s.row->Id)); });
  return waiting;
}

std::string ShowStation(CallContext& call) {
  EnergyStationInfo info;
  info.set_lang(call.Read<ReqEnergyStation>().lang());
  info.set_energycapacity(Capacity());
  for (const Serving& serving : Waiting(call)) {
    IntervalEnergyBonus& bonus = *info.add_energybonuslist();
    bonus.set_id(serving.at);
    bonus.set_type(EnergyBonusType(serving.row->Id));
    bonus.set_expire(serving.at + day);
    for (auto& [item, count] : serving.row->ItemNum) (*bonus.mutable_attachs())[std::to_string(item)] = count;
  }
  if (const auto servings = LastServings(call); !servings.empty()) {
    info.set_lastgentime(servings.back().at);
    info.set_lastgen(EnergyBonusType(servings.front().row->Id));
    info.set_timeuntilnextreward(int32_t(servings.front().at + day - call.now));
  }
  return ToJson(info);
}

// Id 0 claims all.
std::string ClaimBonus(CallContext& call) {
  const int64_t id = call.Read<ReqEnergyStationReward>().id();
  IntMap goods;
  for (const Serving& serving : Waiting(call)) {
    if (id != 0 && id != serving.at) continue;
    call.player.Change<StationVisits>().taken.Set(serving.row->Id, serving.at);
    AddGoods(goods, serving.row->ItemNum);
  }
  Require(!goods.empty(), errors::NoRewardFind);
  RefillEnergy(call);  // what has grown would be lost above the cap
  GrantAward(call, goods, "EnergyStation");
  return "{}";
}

void Begin(CallContext& call) {
  if (auto* visits = call.player.New<StationVisits>()) visits->opened = call.now;
}

constexpr CallRow kCalls[] = {
    {"rpc_user_energy_station", ShowStation},
    {"rpc_user_energy_station_reward", ClaimBonus},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = Begin);

}  // namespace localserver
