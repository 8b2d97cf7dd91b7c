// Red dots of limited gifts, of the rewards for purchases and of the energy station.
#include "activity.pb.h"
#include "data/activities/activities.h"
#include "data/activities/activity_claims.h"
#include "data/activities/payback.h"
#include "data/offers/award_offers.h"
#include "data/offers/energy_station.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/red_dots.h"
#include "framework/constants.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/recharge_tables.h"
#include "user.pb.h"

namespace {

using namespace Const::TableDefine;
using Utils::Table::LoadAll;

// Until the player has seen the offers in this run.
bool IsFirstCharge(int32_t) {
  // Once isFirstShowRed is set the dot stays dark, whatever award is still unfinished.
  return !Global<RechargeRewards>().isFirstShowRed && Utils::Game::FirstUnfinishedAward();
}

// A gift has to be both a free daily one and on offer now; paid gifts light nothing.
bool LimitGiftRedDot(int32_t) {
  return std::ranges::any_of(LoadAll<DRLimitGift>(), [](const DRLimitGift& row) {
    return IsFreeDailyGift(row) && Global<LimitedGifts>().OnOffer(row.Id);
  });
}

// Below 1: of any day.
bool CoiledRechargeRedDot(int32_t day) {
  return std::ranges::any_of(LoadAll<DRCoiledRecharge>(), [day](const DRCoiledRecharge& step) {
    return (day < 1 || step.GroupSort == day) &&
           Global<RechargeRewards>().StateOf(step) == ClaimState::Claimable;
  });
}

// Below 1: of any group.
bool NewbieRechargeRedDot(int32_t group) {
  return std::ranges::any_of(LoadAll<DRNewbierecharge>(), [group](const DRNewbierecharge& step) {
    // A step without an entry gives null and counts as not reached. Only the state kReached lights
    // the dot, so a step in any other state stays dark.
    const auto* state = Find(Global<RechargeRewards>().NewbieRechargeInfo->data(), step.Id);
    return (group < 1 || step.Group == group) && state && *state == RechargeStep::kReached;
  });
}

// The package is a template parameter because a rule's check has room for the widget's argument
// only; each package thus gets a function of its own.
template <int32_t type>
bool PackageHasReward(int32_t) {
  const auto& rewards = Global<RechargeRewards>();
  const auto& package = rewards.Package(type);
  if (package.enable() != PackageState::kRunning) return false;
  // Days count from 1 up to and including reward_today. With reward_today 3 and days 1 and 2
  // signed, day 3 lights the dot.
  for (int32_t day = 1; day <= package.reward_today(); ++day)
    if (!rewards.IsSigned(type, day)) return true;
  // With reward_today 0 the loop has no day to ask, and a running package shows its dot. Above 0,
  // reaching this line means every day is signed, so the answer is false.
  return package.reward_today() == 0;
}

bool NewTotalRechargeRedCheck(int32_t) {
  const auto activity = Global<Activities>().Open(FestivalActivityType::NewCumulativeRecharge);
  // The row is null while no such activity is open, so it must be tested before it is used.
  return activity.row && AnyClaimable(Global<ActivityClaims>().RechargeLadder(*activity.row));
}

// `index` is a tier's position; below 0: any tier.
bool PayBackRedDot(int32_t index) {
  const auto open = Global<Payback>().GetOpenPayBackGachas();
  if (!open) return false;
  const auto activity = Global<Activities>().Open(FestivalActivityType::PayBack);
  const auto& tiers = Utils::Table::Group(&DRPayback::Group, activity.row->RelatId);
  const auto hasChance = [&](const DRPayback* tier) {
    // Find gives null for a tier without an entry, and GetTimes receives that pointer as it is.
    return GetTimes(Find(open->gacha_info(), tier->Id)) > 0;
  };
  if (index < 0) return std::ranges::any_of(tiers, hasChance);
  // Positions count from 0: of three tiers, 2 is the last and 3 gives no dot. Negative values have
  // returned above, so the cast cannot wrap.
  return index < std::ssize(tiers) && hasChance(tiers[size_t(index)]);
}

}  // namespace

RED_DOT_RULES({RedDotType::FirstCharge, IsFirstCharge}, {RedDotType::LimitGift, LimitGiftRedDot},
              {RedDotType::UIEnergyDot, [](int32_t) { return Global<EnergyStation>().IsRed(); }},
              {RedDotType::CoiledRecharge, CoiledRechargeRedDot, Function::CoiledRecharge},
              {RedDotType::NewbieRecharge, NewbieRechargeRedDot},
              {RedDotType::RechargeSevenDaySign, PackageHasReward<Const::RechargeSignInId>},
              {RedDotType::ManyDaysLimitsPackage, PackageHasReward<Const::ManyDaysLimitsPackageId>},
              {RedDotType::NewTotalRecharge, NewTotalRechargeRedCheck}, {RedDotType::PayBack, PayBackRedDot});
