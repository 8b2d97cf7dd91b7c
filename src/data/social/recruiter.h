#pragma once
// Recruiting: the player hands out his invitation code and may enter somebody else's. Both sides have tasks.
// The recruiter screen loads all of it whenever it opens.
#include "data/core/held.h"

namespace proto::user {
class ResRecruit;
class ResRecruitRewards;
}  // namespace proto::user
namespace proto::task {
class ResGrowthTask;
class ResRecruitTask;
}  // namespace proto::task

// The one-time rewards, which are rows of RewardSet.
namespace RecruitReward {
enum : int32_t { kBind = 1, kGrowth = 2, kShare = 3 };
}

// The operations return false after a failure, which the player has been told.
class Recruiter : public Feature {
 public:
  Held<proto::user::ResRecruit> GameRecruitInfo;
  Held<proto::task::ResGrowthTask> GrowTaskInfo;      // of who has entered a code; rows of Task
  Held<proto::task::ResRecruitTask> RecruitTaskInfo;  // about his recruits; rows of RecruitSys

  bool IsClaimed(int32_t reward) const;
  bool MayEnterCode() const;   // until he has passed the last level for it
  bool HasGrowthPage() const;  // with the field for a code, or its tasks

  Task<bool> InitGameRecruitInfo();
  Task<bool> InitGrowTaskInfo();
  Task<bool> InitRecruitTaskInfo();

  Task<bool> ReqGameRecruitCode();
  Task<bool> ReqBindGameRecruitCode(std::string code);
  Task<bool> ReqReceiveGameRecruitAward(int32_t reward);
  Task<bool> ReqReceiveGrowTask(int32_t cid);
  Task<bool> ReqReceiveRecruitTask(int32_t cid);

  // Merge pushed tasks.
  void UpdateGrowTask(const std::string& json);
  void UpdateRecruitTask(const std::string& json);

 private:
  void AddRewards(const proto::user::ResRecruitRewards& answer);
};
