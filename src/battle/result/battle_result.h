#pragma once
// What follows the end of a battle: the result is reported to the server in the way of its level type, and
// the victory or defeat screen opens once the server has answered. A settlement that could not be delivered
// is sent again when the connection is back; the server pays a run only once.
#include "battle/battle.h"
#include "data/player/rewards.h"

class BattleSettlement : public BattleFeature {
 public:
  bool StartFightSettleResult = false;  // sent, but not answered yet
  bool noticeFightSettle = false;       // the result is fixed: pickups no longer count
  int32_t OldMaxSurvivalTime = 0;       // the player's record before this run

  void Begin(bool pass, int32_t fightTime);
  // What the result screen shows: the settlement's reward list, or else what the server has pushed.
  const IntMap& Rewards() const { return rewards_; }

  void Start() override;

 private:
  using Flow = Task<bool> (BattleSettlement::*)();
  static Flow FlowOf(Battle::LevelType type);

  Task<> Run();
  Task<> Settle();
  Task<bool> NormalLevelResult();
  Task<bool> DailyChallengeLevelResult();
  Task<bool> ActivityLevelResult();
  void CheckBattleResult();
  void TakeRewards();
  void BattleResultFaild(const std::exception& failure);
  void Leave();

  bool pass_ = false;
  int32_t fight_time_ = 0;
  int32_t level_now_ = 0;  // before this run; a lost answer may have brought the new records by now
  bool begun_ = false;
  bool sending_ = false;
  Living question_;  // what the player is asked after a result that could not be saved
  HeldRewards pushed_;
  IntMap rewards_;
};

inline void BattleResult(bool pass, int32_t fightTime) {
  InBattle<BattleSettlement>().Begin(pass, fightTime);
}
