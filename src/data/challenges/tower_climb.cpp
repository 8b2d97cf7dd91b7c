#include "data/challenges/tower_climb.h"

#include "data/core/ask.h"
#include "data/levels/level_rules.h"
#include "user.pb.h"

Task<bool> TowerClimb::RpcNewTowerAd() {
  constexpr int32_t kPaidByVideo = 1;
  proto::user::RpcBuyTowerChallenges request;
  request.set_paymenttype(kPaidByVideo);
  const auto answer =
      co_await Ask<proto::user::RpcBuyTowerChallenges>({"rpc_tower_climb_buy_times", request, true});
  co_return answer&& newTowerInfo.Store(*answer);
}

bool TowerClimb::ReachedTop() const { return newTowerInfo->stageid() >= Utils::Game::GetTowerMaxCount(); }

Task<bool> TowerClimb::RpcNewTowerInfo(bool overlay) {
  const auto info = co_await Ask<proto::user::TowerClimbInfo>({"rpc_tower_climb_get_info", "", overlay});
  co_return info.has_value() && newTowerInfo.Store(*info);
}

Task<bool> TowerClimb::RpcNewTowerStart() {
  const auto answer = co_await AskText({"rpc_tower_climb_start", "", true});
  co_return answer.has_value();
}
