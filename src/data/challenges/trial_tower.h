#pragma once
// The hero trial: a ladder of stages, each fought by one hero of a line-up of its own. A hero has a few
// battles a day, more as his level grows, and the first pass of a stage leaves a reward to be claimed.
#include "data/core/held.h"
#include "util/table.h"

struct DRLevel;
struct DRTrialLevel;
namespace proto::inventory {
class Role;
}  // namespace proto::inventory
namespace proto::user {
class TrialInfo;
}  // namespace proto::user

// The embedded server asks these, too.
int32_t TrialBattlesOf(int32_t heroLevel);  // in all, used or not
// The current stage needs no fight: it has been passed before, or is meant for players of a main level that
// lies well behind `mainLevel`.
bool MaySweepTrial(const proto::user::TrialInfo& trial, int32_t mainLevel);

class TrialTower : public Feature {
 public:
  static constexpr size_t MaxTowerHeroCount = 10;
  enum class RewardState { Lock, Collect, Received };

  Held<proto::user::TrialInfo> TrialInfo;   // every new record rebuilds the line-up
  PerLogin<IntList> TowerHeroListInBattle;  // the line-up, as role ids
  PerLogin<int32_t> curTowerFightHeroID;    // the role that fights the next stage; 0: none

  int32_t HeroTowerStage() const;           // at least 1
  Row<DRTrialLevel> curTowerTable() const;  // missing beyond the last stage
  Row<DRLevel> curTowerLevel() const;       // on which it is fought
  RewardState TrialFirstRewardState(int32_t stage) const;
  bool IsPassTrialLevel(int32_t stage) const { return TrialFirstRewardState(stage) != RewardState::Lock; }
  bool IsPassAllTrial() const;
  bool MaySweep() const;  // the current stage

  // These change the line-up on this device only, until RpcTrialSaveTeam.
  bool SelectTowerHeroInBattle(int32_t id);  // adds or removes him; false when the line-up is full
  bool InLineUp(int32_t id) const;

  Shared<const proto::inventory::Role> GetTowerFightHeroData() const;  // null when not owned
  int32_t GetTrialHeroCount(int32_t id) const;                         // battles left
  bool HasUnusedRun() const;  // a battle has been used up, but the answer to its start was lost

  Task<bool> RpcTrialInfo();
  Task<bool> RpcTrialSaveTeam();
  Task<bool> RpcTrialFirstReward(int32_t stage);
  // Both need a chosen hero, and say so.
  Task<bool> RpcTrialStart();
  Task<bool> RpcTrialSweep();

  void Start() override;

  // ---- Unused: nothing in the game calls these
  void ClearHeroTowerFightData() { TowerHeroListInBattle->clear(); }
  bool TowerHeroIsNull() const { return TowerHeroListInBattle->empty(); }
  int32_t GetTrialHeroFightCount(int32_t id) const;  // battles used; this and the next: 0 outside the line-up
  int32_t GetTrialHeroSkillLv(int32_t id) const;

 private:
  void RebuildLineUp();
  std::string ChosenHeroKey() const;
  Task<bool> AskRecord(std::string call, std::string payload);
};
