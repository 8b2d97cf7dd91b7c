#include "data/challenges/tower_climb.h"

#include "data/core/ask.h"
#include "user.pb.h"

Task<bool> TowerClimb::RpcNewTowerAd() {
  constexpr int32_t kPaidByVideo = 1;
  proto::user::RpcBuyTowerChallenges request;
  request.set_paymenttype(kPaidByVideo);
  const auto answer =
      co_await Ask<proto::user::RpcBuyTowerChallenges>({"rpc_tower_climb_buy_times", request, true});
  co_return answer&& newTowerInfo.Store(*answer);
}
