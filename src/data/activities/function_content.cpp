// Which activities are running.
#include "data/player/function_content.h"

#include "activity.pb.h"
#include "data/activities/activities.h"
#include "data/activities/resident_awards.h"
#include "data/player/functions.h"
#include "framework/constants.h"
#include "tables/activity_tables.h"
#include "tables/patterns.h"
#include "user.pb.h"
#include "util/table.h"
#include "util/time_help.h"

namespace {

using namespace Const::TableDefine;
using Utils::TimeHelp::CurTime;

// The stored flag does not change by itself when the time runs out, so the clock is compared as
// well. The end is exclusive: at end_time() the award no longer runs.
template <class Award>
bool Runs(const Held<Award>& award) {
  return award->time().is_open() && CurTime() < award->time().end_time();
}

// The unnamed parameter is there only to fit the signature that the table below expects.
template <ActivityType page>
bool OnPage(int32_t) {
  return !Global<Activities>().OnPage(page).empty();
}

// Looks only among the activities on the festival page, so one of this kind on another page does
// not count.
template <FestivalActivityType kind>
bool OnFestivalPage(int32_t) {
  auto festive = Global<Activities>().OnPage(ActivityType::Festivate);
  return std::ranges::any_of(festive, [](auto& activity) { return activity.row->Type == int32_t(kind); });
}

// The lucky draw, the wheel and their like are of the festival's kind too, but have entries of their own.
bool FestivalRuns(int32_t) {
  return std::ranges::any_of(Global<Activities>().OnPage(ActivityType::Festivate), [](auto& activity) {
    // Relies on the order of the enumeration: kinds up to and including DoubleShop count as the
    // festival's own. A new kind's value decides on which side it falls.
    return FestivalActivityType(activity.row->Type) <= FestivalActivityType::DoubleShop;
  });
}

// Pairs each function with the test that tells whether it has something running now.
constexpr ContentRow kContent[] = {
    {Function::ActivityRecharge,
     [](int32_t special) {
       auto& awards = Global<ResidentAwards>();
       // The recharge award alone is enough, whatever `special` is. The other three awards count
       // only for a negative `special` and once the function has opened.
       if (Runs(awards.ActivityRechargeAward)) return true;
       return special < 0 && Global<Functions>().HasOpened(Function::ActivityRecharge) &&
              (Runs(awards.ActivitySignInAward) || Runs(awards.ActivityTaskAward) ||
               Runs(awards.ActivityDiamondCostAward));
     },
     Nothing},
    {Function::ActivityTask, [](int32_t) { return Runs(Global<ResidentAwards>().ActivityTaskAward); },
     Nothing},
    {Function::ActivityDiamondCost,
     [](int32_t) { return Runs(Global<ResidentAwards>().ActivityDiamondCostAward); }, Nothing},
    {Function::FestivalActivity, FestivalRuns, Nothing},
    {Function::NewActivity, OnPage<ActivityType::Gacha>, Nothing},
    {Function::PayActivity, OnPage<ActivityType::PayGacha>, Nothing},
    {Function::Payback,
     [](int32_t) { return Global<Activities>().Open(FestivalActivityType::PayBack).id > 0; }, Nothing},
    {Function::LuckyDraw, OnFestivalPage<FestivalActivityType::LuckyDraw>, Nothing},
    {Function::HalloweenActivity, OnFestivalPage<FestivalActivityType::Halloween>, Nothing},
    {Function::NewTotalRecharge, OnFestivalPage<FestivalActivityType::NewCumulativeRecharge>, Nothing},
    {Function::DragonTreasure, OnFestivalPage<FestivalActivityType::DragonTreasure>, Nothing},
};

}  // namespace

// The span points at static storage, so it stays valid after the return.
std::span<const ContentRow> ActivitiesContent() { return kContent; }
