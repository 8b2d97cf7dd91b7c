#pragma once
// A run is one battle, from its start on the server to its settlement. calls/levels/runs.cpp issues the seed,
// checks the result and pays it once; `RuleOf` there names the functions of each level type.
//
// A run belongs to the moment in which it began: whenever it is settled, it is paid and noted by the day, the
// week and the floor of then.
#include "localserver/call_context.h"

struct DRLevel;
namespace proto::user {
class ArgLevelSettle;
class DailyInfo;
class LevelRevive;
}  // namespace proto::user

namespace localserver {

struct Run {
  std::string seed;
  int32_t level = 0;
  bool settled = false;
  bool doubled = false;  // for a video
  IntMap reward;         // what the settlement paid
  int64_t begun = 0;     // Unix seconds
  // How far the player had come: the trial's floor, the chests of the daily challenge that he had reached (as
  // bits), or the day's damage to the guild's boss.
  int64_t standing = 0;
  int32_t hero = 0;  // who fights alone; 0: the team
  DESCRIBE(seed, level, settled, doubled, reward, begun, standing, hero)
};

// Starts a run that the player has been admitted to. It abandons the unsettled run before.
const proto::user::LevelRevive& BeginRun(CallContext& call, Run run);
// The battle that the player has begun today on this level and not ended, or null.
Run* TodaysRun(CallContext& call, const DRLevel& level);
// Every sweep ends here: it is a battle for tasks, too.
void PaySweep(CallContext& call, const IntMap& reward, const std::string& reason);

// Refuses a locked level, uses up an attempt, and notes in the run what its settlement needs.
using Admit = void(CallContext& call, const DRLevel& level, Run& run);
Admit AdmitToNormalLevel, AdmitToDailyLevel, AdmitToTower, AdmitToRuins, AdmitToHeroTrial, AdmitToGuildBoss;
Admit AdmitToTrial;  // always refuses: a trial has a start call of its own

// Updates the type's records and returns what the tables pay, without granting it; pickups come on top.
using Settle = IntMap(CallContext& call, const DRLevel& level, const Run& run,
                      const proto::user::ArgLevelSettle& result);
Settle SettleNormalLevel, SettleDailyLevel, SettleTower, SettleRuins, SettleHeroTrial, SettleGuildBoss,
    SettleTrial;

// Whether the ruins are still in the season in which the run began.
bool IsInRuinsSeason(CallContext& call, const Run& run);
// Whether the player still stands on the trial's stage on which the run began.
bool IsOnTrialStage(CallContext& call, const Run& run);

// The record of the daily levels for an answer: with the types whose level on offer may be swept now.
proto::user::DailyInfo ShownDailyInfo(CallContext& call);

}  // namespace localserver
