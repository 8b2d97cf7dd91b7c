/*
 * Works out what a pass lets the player claim, from the pass record and the table rows. OwnsGear
 * and IsClaimed read the record's two maps, PassState joins them into one of three states, and
 * SeasonClaims applies that to each step of the season that has been reached. MarkBought and
 * MarkClaimed write the same maps, so that a change made with them is what the next PassState
 * sees.
 */
#include "data/offers/pass_rules.h"

#include "activity.pb.h"
#include "consts.pb.h"
#include "framework/constants.h"
#include "protocol/messages.h"
#include "tables/pass_tables.h"
#include "tables/season_tables.h"

using namespace proto::activity;

bool OwnsGear(const PassUint& pass, int32_t gear) {
  const int32_t* state = Find(pass.gear(), gear);
  return gear == Gear::Free || (state && *state == GearState::Activation);
}

bool IsClaimed(const PassUint& pass, int32_t step, int32_t gear) {
  const StateList* claims = Find(pass.state(), step);
  const int32_t* state = claims ? Find(claims->list(), gear) : nullptr;
  return state && *state == RewardState::Received;
}

ClaimState PassState(const PassUint& pass, int32_t step, int32_t gear, bool reached) {
  // Open stands for both a step not reached and a tier not bought, so callers can't tell the two
  // apart by the state.
  if (!reached || !OwnsGear(pass, gear)) return ClaimState::Open;
  return IsClaimed(pass, step, gear) ? ClaimState::Claimed : ClaimState::Claimable;
}

void MarkBought(PassUint& pass, int32_t gear) { (*pass.mutable_gear())[gear] = GearState::Activation; }

void MarkClaimed(PassUint& pass, int32_t step, int32_t gear) {
  StateList& claims = (*pass.mutable_state())[step];
  claims.set_id(std::to_string(step));
  (*claims.mutable_list())[gear] = RewardState::Received;
}

bool IsLevelPass(int32_t type) { return type >= 1 && type <= kLevelPasses; }
// With require 10, level 10 is not enough (9 >= 10 fails) and level 11 is.
bool LevelReaches(int32_t levelNow, const DRBattlePass& step) { return levelNow - 1 >= step.require; }

int32_t PassShopId(int32_t type, int32_t gear) {
  // The id may stand on only some of the type's rows; the first that isn't 0 counts.
  for (const DRBattlePass* step : Utils::Table::Group(&DRBattlePass::Type, type))
    if (const int32_t id = gear == Gear::T1 ? step->T1ShopId : step->T2ShopId) return id;
  return 0;
}

Row<DRSeasonSchedule> ScheduleOf(int32_t season) {
  const auto rows = Utils::Table::LoadAll<DRSeasonSchedule>();
  if (season < 1 || rows.empty()) return {};
  // With 3 rows, season 3 takes the last one and season 4 the first again: (4 - 1) % 3 = 0.
  return &rows[size_t(season - 1) % rows.size()];
}

const std::vector<const DRSeasonReward*>& SeasonSteps(const SeasonPassList& pass) {
  return Utils::Table::Group(&DRSeasonReward::Type, pass.season().type());
}

int32_t SeasonLevelExp(const SeasonPassList& pass) {
  const auto& steps = SeasonSteps(pass);
  // The level is clamped into the list, so level 0 reads the first step and a level beyond the end
  // reads the last.
  return steps.empty() ? 0 : steps[size_t(std::clamp(pass.level(), 1, int32_t(steps.size())) - 1)]->Exp;
}

int32_t InstantUnlockExp(const SeasonPassList& pass) {
  return pass.level() < std::ssize(SeasonSteps(pass)) ? std::max(0, SeasonLevelExp(pass) - pass.exp()) : 0;
}

int32_t InstantUnlockPrice(const SeasonPassList& pass) {
  return InstantUnlockExp(pass) * Const::GetTableConst(proto::consts::SeasonExperienceDiamondPrice);
}

int32_t LoopClaimsDue(const SeasonPassList& pass, const DRSeasonReward& step) {
  // A loop step of level 50 with Times 5 has come round 3 times at level 52 (52 - 50 + 1); with 1
  // taken, 2 are due. Below level 50 the result is 0.
  return std::max(0, std::min(step.Times, pass.level() - step.Level + 1) - pass.list().cyc_times());
}

std::vector<SeasonClaim> SeasonClaims(const SeasonPassList& pass) {
  std::vector<SeasonClaim> due;
  for (const DRSeasonReward* step : SeasonSteps(pass)) {
    // Ending here relies on the steps being sorted by level.
    if (step->Level > pass.level()) break;
    if (step->Loop) {
      // One entry stands for the loop step, however many rounds are due; LoopClaimsDue gives the
      // number.
      if (LoopClaimsDue(pass, *step) > 0) due.push_back({step, Gear::Free});
      continue;
    }
    for (int32_t gear = 0; gear < kPassGears; ++gear)
      if (PassState(pass.list(), step->Id, gear, true) == ClaimState::Claimable) due.push_back({step, gear});
  }
  return due;
}
