#pragma once
// The rules of the passes that their screens, red dots and the embedded server share. A gear is a tier's
// number; 0 is the free one.
#include <vector>

#include "data/player/milestone.h"
#include "util/table.h"

struct DRBattlePass;
struct DRSeasonReward;
struct DRSeasonSchedule;
namespace proto::activity {
class PassUint;
class SeasonPassList;
}  // namespace proto::activity

inline constexpr int32_t kPassGears = 3;
inline constexpr int32_t kLevelPasses = 3;  // the types 1 to 3; any other type is an activity's pass

// For a row of BattlePass, SeasonReward or Fund.
template <class Step>
const IntMap& PresentsOf(const Step& step, int32_t gear) {
  return gear == 0 ? step.FreePresents : gear == 1 ? step.T1Presents : step.T2Presents;
}

bool OwnsGear(const proto::activity::PassUint& pass, int32_t gear);
bool IsClaimed(const proto::activity::PassUint& pass, int32_t step, int32_t gear);
ClaimState PassState(const proto::activity::PassUint& pass, int32_t step, int32_t gear, bool reached);
void MarkBought(proto::activity::PassUint& pass, int32_t gear);
void MarkClaimed(proto::activity::PassUint& pass, int32_t step, int32_t gear);

// ---- Level and activity passes

bool IsLevelPass(int32_t type);
bool LevelReaches(int32_t levelNow, const DRBattlePass& step);  // the level that it names has been passed
int32_t PassShopId(int32_t type, int32_t gear);                 // what buys a paid tier; 0: it has none

// ---- The season

// Seasons are numbered from 1 without end; the rows of the schedule repeat.
Row<DRSeasonSchedule> ScheduleOf(int32_t season);
const std::vector<const DRSeasonReward*>& SeasonSteps(const proto::activity::SeasonPassList& pass);
int32_t SeasonLevelExp(const proto::activity::SeasonPassList& pass);  // what the present level takes

// The experience that diamonds would buy, and its price. 0 from the last step on.
int32_t InstantUnlockExp(const proto::activity::SeasonPassList& pass);
int32_t InstantUnlockPrice(const proto::activity::SeasonPassList& pass);

int32_t LoopClaimsDue(const proto::activity::SeasonPassList& pass, const DRSeasonReward& step);

struct SeasonClaim {
  const DRSeasonReward* step = nullptr;
  int32_t gear = 0;
};
std::vector<SeasonClaim> SeasonClaims(const proto::activity::SeasonPassList& pass);  // all that are due
