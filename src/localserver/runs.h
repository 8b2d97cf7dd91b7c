#pragma once
// A run is one battle, from its start on the server to its settlement. calls/levels/runs.cpp issues the seed,
// checks the result and pays it once; each level type adds a row to the table there, with two functions.
#include "localserver/call_context.h"

struct DRLevel;
namespace proto::user {
class ArgLevelSettle;
class LevelRevive;
}  // namespace proto::user

namespace localserver {

// Starts a run of a level that the caller has admitted the player to. It abandons the unsettled run before.
const proto::user::LevelRevive& BeginRun(CallContext& call, const DRLevel& level);

// Admit… refuses a locked level and uses up an attempt. Settle… updates the type's records and returns what
// the tables pay, without granting it; the run's pickups come on top.
void AdmitToNormalLevel(CallContext& call, const DRLevel& level);
IntMap SettleNormalLevel(CallContext& call, const DRLevel& level, const proto::user::ArgLevelSettle& result);
void AdmitToGuildBoss(CallContext& call, const DRLevel& level);
IntMap SettleGuildBoss(CallContext& call, const DRLevel& level, const proto::user::ArgLevelSettle& result);
void AdmitToTower(CallContext& call, const DRLevel& level);
IntMap SettleTower(CallContext& call, const DRLevel& level, const proto::user::ArgLevelSettle& result);
void AdmitToTrial(CallContext& call, const DRLevel& level);  // refuses: a trial has a start call of its own
IntMap SettleTrial(CallContext& call, const DRLevel& level, const proto::user::ArgLevelSettle& result);
void AdmitToHeroTrial(CallContext& call, const DRLevel& level);
IntMap SettleHeroTrial(CallContext& call, const DRLevel& level, const proto::user::ArgLevelSettle& result);
void AdmitToDailyLevel(CallContext& call, const DRLevel& level);
IntMap SettleDailyLevel(CallContext& call, const DRLevel& level, const proto::user::ArgLevelSettle& result);
// The client knows only whether a type of daily levels can be swept, so this follows the level on offer.
void UpdateSweeps(CallContext& call);
void AdmitToRuins(CallContext& call, const DRLevel& level);
IntMap SettleRuins(CallContext& call, const DRLevel& level, const proto::user::ArgLevelSettle& result);

}  // namespace localserver
