// Red dots of the resident activity: one for each track, and one for all of them.
#include "data/activities/resident_awards.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"

namespace {

using Const::TableDefine::Function;

// Track and function are template arguments, so each instance is a plain function that can stand
// in the rule table. The dot's argument is unused. A locked function ends the check before the
// track is looked up, and a track that isn't running gives no dot even if its ladder has a
// claimable step.
template <ResidentActivityType type, Function function>
bool HasReward(int32_t) {
  if (!Global<Functions>().FuncUnLock(function)) return false;
  const auto track = Global<ResidentAwards>().TrackOf(type);
  return track.Running() && AnyClaimable(track.ladder);
}

// Names the instances, so that the joint dot and the table below share the same rules.
constexpr auto ActivitySignInRedDot = HasReward<ResidentActivityType::SignIn, Function::ActivitySignIn>;
constexpr auto ActivityTaskRedDot = HasReward<ResidentActivityType::Task, Function::ActivityTask>;
constexpr auto ActivityRechargeRedDot =
    HasReward<ResidentActivityType::AcmuRecharge, Function::ActivityRecharge>;
constexpr auto ActivityDiamondCostRedDot =
    HasReward<ResidentActivityType::AcumuConsume, Function::ActivityDiamondCost>;

// Each track checks its own lock, so a locked one can't light the joint dot.
bool ResidentActivityRedDot(int32_t argument) {
  return ActivitySignInRedDot(argument) || ActivityTaskRedDot(argument) || ActivityRechargeRedDot(argument) ||
         ActivityDiamondCostRedDot(argument);
}

}  // namespace

RED_DOT_RULES({RedDotType::ResidentActivity, ResidentActivityRedDot},
              {RedDotType::ActivitySign, ActivitySignInRedDot},
              {RedDotType::ActivityTask, ActivityTaskRedDot},
              {RedDotType::ActivityRecharge, ActivityRechargeRedDot},
              {RedDotType::ActivityDiamondCost, ActivityDiamondCostRedDot});
