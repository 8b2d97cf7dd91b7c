/*
 * Sends the calls of the ruins and keeps the one held record, ruinsInfo, that the getters read.
 * Calls answered with a plain RuinsInfo go through CommonRpc; the supply and event choices have
 * answer types of their own and call Store themselves. Store puts the record in place and then
 * updates the two red dots. A shop refresh goes round it and patches the held record.
 */
#include "data/challenges/ruins.h"

#include "data/challenges/ruins_rules.h"
#include "data/player/red_dots.h"
#include "tables/saturate.h"
#include "user.pb.h"
#include "util/time_help.h"

using namespace proto::user;

// The season stays open through the second after its end: with an endtime of 100 it is open at 101
// and closed at 102.
bool Ruins::IsOpen() const {
  const RuinsSeasonInfo& season = ruinsInfo->staticinfo();
  return season.isopen() && Utils::TimeHelp::CurTime() <= season.endtime() + 1;
}

int32_t Ruins::BattlesWon() const { return ruinsInfo->season().clientdata().challengesuccesscount(); }
int64_t Ruins::WallHpMax() const { return ruinsInfo->season().clientdata().hpmax(); }

// Both numbers pass through Saturate on their way into Blood. WallHpMax gives the maximum as the
// int64_t of the record.
Ruins::Blood Ruins::RuinsGetBlood() const {
  return {Saturate(ruinsInfo->season().clientdata().hp()), Saturate(WallHpMax())};
}

Shared<const RuinsCell> Ruins::FindByPos(int32_t posIdx) const {
  // An index past the last cell is logged, but the lookup still runs and its result is returned.
  if (posIdx > ruins::kLastCell) LogError("FindByPos " + std::to_string(posIdx));
  return ruinsInfo.Part(Find(ruinsInfo->season().mapinfo().cellmap(), posIdx));
}

// False means either that the call failed or that the held record did not take the answer. In both
// cases the red dots are left alone.
template <class Answer>
bool Ruins::Store(const std::optional<Answer>& answer) {
  if (!answer || !ruinsInfo.Store(*answer)) return false;
  UpdateRedHot(RedDotType::RuinsMapPass);
  UpdateRedHot(RedDotType::RuinsMapExchange);
  return true;
}

// The call is taken by value, so the coroutine owns the request while it waits and callers may
// pass a temporary.
Task<bool> Ruins::CommonRpc(Call call) {
  const auto answer = co_await Ask<RuinsInfo>(std::move(call));
  co_return Store(answer);
}

Task<bool> Ruins::RpcRuinsInfo(bool overlay) { return CommonRpc({"rpc_ruins_info", "", overlay}); }
Task<bool> Ruins::RpcRuinsReset() { return CommonRpc({"rpc_ruins_reset", "", true}); }
Task<bool> Ruins::RpcRuinsPassVip() { return CommonRpc({"rpc_ruins_open_passport_vip", "", true}); }

Task<bool> Ruins::RpcRuinsNextLayer(int32_t layer) {
  ReqRuinsNextFloor request;
  request.set_storeyid(layer);
  return CommonRpc({"rpc_ruins_next_floor", request, true});
}

Task<bool> Ruins::RpcRuinsSelSupply(int32_t subEventId, int32_t grid) {
  ReqRuinsSupplySelect request;
  request.set_id(subEventId);
  request.set_gridnumb(grid);
  const auto answer = co_await Ask<ResRuinsSupplySelect>({"rpc_ruins_supply_select", request, true});
  co_return Store(answer);
}

// The caller gets the whole answer, not just success. What Store returns is dropped, so a value
// here says that the server answered, not that the record was stored.
Task<std::optional<ResRuinsSubEventSelect>> Ruins::RpcRuinsSelEvent(int32_t subEventId, IntList capsules,
                                                                    int32_t grid) {
  ReqRuinsSubEventSelect request;
  request.set_id(subEventId);
  request.mutable_capsuleids()->Assign(capsules.begin(), capsules.end());
  request.set_gridnumb(grid);
  const auto answer = co_await Ask<ResRuinsSubEventSelect>({"rpc_ruins_sub_event_select", request, true});
  Store(answer);
  co_return answer;
}

Task<bool> Ruins::RpcRuinsTask(int32_t id) {
  ReqRuinsTaskReward request;
  request.set_id(id);
  return CommonRpc({"rpc_ruins_task_reward", request, true});
}

Task<bool> Ruins::RpcRuinsExchange(int32_t id) {
  ReqRuinsExchange request;
  request.set_id(id);
  return CommonRpc({"rpc_ruins_exchange", request, true});
}

Task<bool> Ruins::RpcRuinsShopBuy(int32_t capsuleId, int32_t grid) {
  ReqRuinsShopBuy request;
  request.set_id(capsuleId);
  request.set_gridnumb(grid);
  return CommonRpc({"rpc_ruins_shop_buy", request, true});
}

// The only answer without the record: it patches the held one.
Task<bool> Ruins::RpcRuinsShopRefresh(int32_t grid) {
  ReqRuinsShopRefresh request;
  request.set_gridnumb(grid);
  const auto answer = co_await Ask<ResRuinsShopRefresh>({"rpc_ruins_shop_refresh", request, true});
  if (!answer) co_return false;
  // This path does not go through Store, so it makes no UpdateRedHot call of its own.
  ruinsInfo.Change([&](RuinsInfo& info) { ruins::ApplyShopRefresh(info, grid, *answer); });
  co_return true;
}

Task<bool> Ruins::RpcRuinsPassGet(int32_t level, bool isFree) {
  ReqRuinsPassportReward request;
  request.set_level(level);
  // Each call claims a level on one track, so taking both rewards of a level needs two calls.
  request.set_type(isFree ? ruins::kFreeTrack : ruins::kPaidTrack);
  return CommonRpc({"rpc_ruins_passport_reward", request, true});
}
