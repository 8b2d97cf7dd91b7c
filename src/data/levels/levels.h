#pragma once
// The player's progress in the normal levels, and the server calls around a run: start, revive, settle, and
// the rewards that levels keep paying (chests, sweeps, milestones, patrol). Each call returns false after a
// failure, which has already been shown to the player.
#include <optional>

#include "data/core/held.h"

struct Call;
namespace proto::user {
class ArgLevelSettle;
class LevelEffect;
class LevelInfo;
class LevelRevive;
class RetLevelSettle;
}  // namespace proto::user

class Levels : public Feature {
 public:
  enum class PatrolGain { Collect, Quick, QuickForVideo };

  Held<proto::user::LevelInfo> LevelInfo;
  Held<proto::user::LevelRevive> LevelRevive;  // seed and revives of the current run

  int32_t LastPassLevelID() const;  // the highest level that can be selected
  int32_t Levelid() const;          // the selected level
  void SetLevelid(int32_t level);   // stored with the next save
  // How often a level was passed and which milestones were claimed. Null before its first pass.
  Shared<const proto::user::LevelEffect> GetLevelEffect(int32_t level) const;
  // Does the milestone after so many passes work already?
  bool HasReached(int32_t level, int32_t times) const;

  // How long the player has held a level at best, in seconds; 0 before his first try.
  int32_t BestTime(int32_t level) const;

  // The next chapter chest: level * 10 + chest, its two parts, and its running number over all levels.
  int32_t ChapterSerIndex() const;
  int32_t ChapterLevelIndex() const { return ChapterSerIndex() / 10; }
  int32_t ChapterBoxIndex() const { return ChapterSerIndex() % 10; }
  int32_t RealBoxIndex() const;

  Task<bool> RpcLevelInfo(bool overlay = true);
  Task<bool> RpcLevelStart(int32_t level);
  // The server takes back the run in LevelRevive once it is settled, or no longer counts.
  bool CanResume() const;     // the run has begun on this device, and its fight is in the local save
  int32_t UnusedRun() const;  // the level of a run that was started and paid, but never fought; 0: none
  Task<bool> RpcLevelRevive(int32_t type);  // 0 for a video, 1 for revive coins, 2 for diamonds
  Task<bool> RpcLevelDiamondTurntable(int32_t diamonds);
  // Settles a normal level and returns its rewards. Throws on failure: a settlement must not get lost.
  Task<std::optional<IntMap>> RpcLevelSettle(proto::user::ArgLevelSettle result);
  Task<bool> RpcLevelSettleADReward();  // the rewards of the last settlement once more

  Task<bool> RpcLevelBox(bool isdouble, int32_t level, int32_t boxIdx);
  Task<bool> RpcSweetReward();  // sweeps the highest level whose three chests were reached
  Task<bool> RpcLevelEffectReward(int32_t level, int32_t times);
  Task<bool> RpcPatrolGain(PatrolGain kind);

  // The steps that the settlements of all level types share.
  Task<std::optional<proto::user::RetLevelSettle>> SendSettlement(proto::user::ArgLevelSettle result);
  Task<> RefreshHandbook();  // the run's kills may have advanced it; no result waits for that

 private:
  Task<bool> AskLevelInfo(Call call);
  bool HasBegun() const;
};
