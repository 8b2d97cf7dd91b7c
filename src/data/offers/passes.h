#pragma once
// The passes: three that climb with the main levels, those of activities, and the season's. Each step has a
// free reward and one for each of two paid tiers. pass_rules.h says what can be claimed.
#include "data/core/held.h"

struct DRBattlePass;
namespace proto::activity {
class BattlePassList;
class PassUint;
class SeasonPassList;
}  // namespace proto::activity

class Passes : public Feature {
 public:
  Held<proto::activity::BattlePassList> BattlePassInfo;
  Held<proto::activity::SeasonPassList> SeasonInfo;  // the season's screens redraw when it changes

  const proto::activity::PassUint& PassOf(int32_t type) const;  // an empty one when the player has none
  bool IsUnlockBattlePass(int32_t type) const;  // its first step is the current level, or behind
  bool IsReveiveBattlePass(const DRBattlePass& table) const;  // were it reached, something could be claimed

  // All return false after a failure, which has been shown to the player.
  Task<bool> RepReceoiveBattlePass(IntList cid, int32_t type, int32_t gear);
  Task<bool> InitSeasonInfo();  // loads the next season when one has ended
  Task<bool> ReceiveSeasonReward(IntList cid, int32_t gear);
  Task<bool> ReqSeasonOneReceive();  // everything that can be claimed
  Task<bool> ReqInstantUnlock();     // the rest of the level, for diamonds

 private:
  Task<bool> RpcSeasonInfo(std::string request);
};
