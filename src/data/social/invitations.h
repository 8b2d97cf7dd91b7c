#pragma once
// What goes with a mini-game's host: rewards for this week's invitations, the game club, and the rankings of
// cities and provinces.
#include "data/core/held.h"
#include "data/player/milestone.h"

namespace proto::sdk {
class Invite;
class ReqGameCenterData;
class RspCityRank;
}  // namespace proto::sdk

inline constexpr int32_t kWeeklyInvite = 1;  // DRInvite::type
std::vector<Milestone> InviteLadder(const proto::sdk::Invite& week);

inline constexpr int32_t kProvinceRanking = 1, kCityRanking = 2;

// The operations return false after a failure, which the player has been told.
class Invitations : public Feature {
 public:
  Held<proto::sdk::Invite> Invite;
  Task<bool> RpcReceiveInviteRewards(int32_t id);

  Held<proto::sdk::ReqGameCenterData> GameClubdata;
  void MergeGameClubdata(const std::string& json);  // an answer of "rpc_game_center_data"

  Held<proto::sdk::RspCityRank> provincesRank, cityRank;
  Task<> RpcLoginSyncCity();  // sends nothing without a mini-game login
  Task<> RpcCityRank(int32_t rankType);

  // ---- Unused: nothing in the game calls these
  Task<bool> RpcGetInviteInfo();
  Task<bool> RpcGameCenterData();
  Task<bool> RpcGameCenterNewReceiveReward(int32_t tableID);
  Task<bool> RpcGameCenterSignReceiveReward(int32_t tableID);
  Task<bool> RpcGameCenterTaskReceiveReward(int32_t tableID);
};
