// Whether there is something in a function now: events end, gifts are bought, rewards are taken. One rule a
// function; those without one always have something.
#include <array>

#include "activity.pb.h"
#include "consts.pb.h"
#include "data/activities.h"
#include "data/functions.h"
#include "data/levels.h"
#include "data/limited_gifts.h"
#include "data/passes.h"
#include "data/player_account.h"
#include "data/recharge_rewards.h"
#include "data/resident_awards.h"
#include "data/seven_day_challenge.h"
#include "data/shop.h"
#include "data/sign_ins.h"
#include "data/tasks.h"
#include "framework/constants.h"
#include "shop.pb.h"
#include "tables/activity_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/pass_tables.h"
#include "tables/patterns.h"
#include "tables/seven_day_tables.h"
#include "tables/shop_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace {

using namespace Const::TableDefine;
using Utils::TimeHelp::CurTime;

constexpr int kTaken = 2;  // the state of rewards for purchases

// False for an empty range, so a rule that rests on it alone finds nothing when there are no
// entries.
template <class Range, class F>
bool Any(const Range& range, F fits) {
  return std::any_of(std::begin(range), std::end(range), fits);
}

// The last day ends at midnight.
bool Lasts(int64_t begin, int32_t days) {
  using namespace Utils::TimeHelp;
  // The start of the day is taken after the days are added: 7 days begun on the 1st at 15:00 lead
  // to the 8th at 15:00 and so end on the 8th at 0:00. The first day counts in full, however late
  // it began.
  return CurTime() < PeriodStart(Period::day, begin + days * day);
}

// Open by the server's flag and before the end time; the second of the end itself no longer
// counts.
template <class Award>
bool Runs(const Held<Award>& award) {
  return award->time().is_open() && CurTime() < award->time().end_time();
}

bool FirstRecharge() {
  const auto& user = *Global<PlayerAccount>().UserInfo;
  // Until the first purchase's reward is taken, the other two kinds need not be looked at.
  if (user.first_purchase() != kTaken) return true;
  // A recharge award missing from the record counts as nothing left, while one that is present
  // keeps the function until it is taken.
  return (user.has_recharge_award() && user.recharge_award().state() != kTaken) ||
         Any(user.accumulated_charge(), [](auto& award) { return award.state() != kTaken; });
}

bool SevenDays() {
  // Before the function has opened, the answer is true without a look at the record. Afterwards a
  // record that has not arrived means false.
  if (!Global<Functions>().HasOpened(Function::SevenDays)) return true;
  const auto& days = Global<SevenDayChallenge>().SevenDaysInfo;
  return days.Loaded() &&
         Lasts(days->begin_time(), Const::GetTableConst(proto::consts::SevenDaysDurationTime) +
                                       Const::GetTableConst(proto::consts::SevenDaysLiquidationTime));
}

// Needs both a day that is left and a reward not yet taken: taking the last reward ends the
// function early, and the deadline ends it even with rewards left over.
bool NoviceSignIn() {
  const auto& info = *Global<SignIns>().NewbieInfo;
  return Lasts(info.begin_time(), Const::GetTableConst(proto::consts::NoviceSignDurationDays)) &&
         Any(Utils::Table::LoadAll<DRNewbieReward>(),
             [&](auto& reward) { return ClaimOf(reward.Id, 0, 0, info.get_rewards()) != Claim::Taken; });
}

// 2 as the special parameter means the gifts of type 2, anything else all others.
bool HasLimitGift(int32_t special) {
  return Any(Global<LimitedGifts>().LimitGiftInfo->limit_gifts(), [&](auto& entry) {
    const auto& gift = entry.second;
    const auto row = Utils::Table::Load<DRLimitGift>(gift.gift_id());
    // With special 2, only rows of type 2 pass; with -1, types such as 1 and 3 pass and 2 does
    // not. Type 4 never counts, nor does a gift without a table row.
    if (!row || row->Type == 4 || (row->Type == 2) != (special == 2)) return false;
    // A gift with an end time is judged by the time alone, whatever number has been bought.
    if (gift.end_time() > 0) return CurTime() < gift.end_time();
    // A limit below 1 means no limit. With a limit of 3, two purchases leave the gift there and
    // the third removes it.
    return row->Purchase_time < 1 || gift.buy_times() < row->Purchase_time;
  });
}

bool HasBattlePass() {
  const auto& rows = Utils::Table::LoadAll<DRBattlePass>();
  const int32_t level = Global<Levels>().LevelInfo->level_now();
  // A type begins at the level its first row requires; a type without rows never begins.
  auto begun = [&](int32_t type) {
    const auto first = Utils::Table::FindItem<DRBattlePass>([&](auto& row) { return row.Type == type; });
    return first && level >= first->require;
  };
  // Type 1 or type 3 is enough. Type 2 plays no part, here or in the search below.
  if (!begun(1) && !begun(3)) return false;
  const auto passes = Global<Passes>().BattlePassInfo.Get();
  // One unfinished row is enough to keep the whole function.
  return Any(rows, [&](const DRBattlePass& row) {
    if (row.Type == 2) return false;
    const auto* pass = Find(passes->list(), row.Type);
    const auto* taken = pass ? Find(pass->state(), row.Id) : nullptr;
    // A row that requires 10 still counts as unfinished at level 10, since 9 < 10; from level 11
    // on its rewards decide. A row the server has no state for counts as unfinished at any level.
    if (level - 1 < row.require || !taken) return true;
    // A missing key counts the same as a wrong value.
    auto holds = [](auto& map, int key, int value) {
      auto* found = Find(map, key);
      return found && *found == value;
    };
    // A row is finished only with both gears at 1 and all three rewards taken, so a pass that
    // lacks one gear keeps the function there.
    return !(holds(pass->gear(), 1, 1) && holds(pass->gear(), 2, 1) && holds(taken->list(), 0, kTaken) &&
             holds(taken->list(), 1, kTaken) && holds(taken->list(), 2, kTaken));
  });
}

bool HasCoiledRecharge() {
  const auto info = Global<RechargeRewards>().CoiledRechargeData.Get();
  return Any(info->list(), [](auto& entry) {
    const auto& group = entry.second;
    const auto units = InOrder(group.coiled());
    // Guards the access to the first unit, which an empty map does not have.
    if (group.coiled_size() > 0) {
      const auto& first = (*units.begin()).second;
      // The period of the first unit, in key order, stands for the whole group.
      if (first.start_time() <= CurTime() && CurTime() < first.end_time()) return true;
    }
    // Outside that period the group still counts while a reward has been reached and not taken:
    // with a Condition of 30, a recharge of 30 is enough and 29 is not. Units without a table row
    // are passed over.
    return Any(group.coiled(), [&](auto& unit) {  // a reward that waits
      const auto row = Utils::Table::Load<DRCoiledRecharge>(unit.first);
      return row && unit.second.state() != kTaken && group.recharge() >= row->Condition;
    });
  });
}

// A draw gets its type from its shop row, so one without a row fits no type. It runs from its
// start time up to, but not including, its end time.
bool HasDraw(StoreType type) {
  const auto shop = Global<Shop>().ShopInfo.Get();
  return Any(shop->activity_gacha().gachas(), [&](auto& entry) {
    const auto& draw = entry.second;
    const auto row = Utils::Table::Load<DRShop>(draw.shop_id());
    return row && row->Type == int32_t(type) && draw.start_time() <= CurTime() && CurTime() < draw.end_time();
  });
}

bool HasTargetTask() {
  const auto tasks = Global<Tasks>().TaskInfo.Get();
  return Any(tasks->target_tasks().data(), [](auto& entry) {
    const auto& [type, target] = entry;
    // An end of 0 means no deadline. A target past its end is out, even with rewards left.
    if (target.end() > 0 && CurTime() >= target.end()) return false;
    // Once all the nodes are received, the boxes decide. They are listed from the table, so a box
    // the server does not mention counts as unopened.
    return Any(target.nodes(), [](auto& node) { return node.second.state() != proto::task::TaskReceived; }) ||
           Any(Utils::Table::Group(&DRTargetActivity::Type, type), [&](auto* row) {
             auto* opened = Find(target.box(), row->Id);
             return !opened || *opened != 1;
           });
  });
}

bool HasNewbieRecharge() {
  const auto info = Global<RechargeRewards>().NewbieRechargeInfo.Get();
  // Goes by the table rather than the answer: a row without a state is not taken, so an empty
  // answer means that everything is still there.
  return Any(Utils::Table::LoadAll<DRNewbierecharge>(), [&](auto& row) {
    auto* state = Find(info->data(), row.Id);
    return !state || *state != kTaken;
  });
}

bool HasManyDaysPackage() {
  const auto& package = Global<RechargeRewards>().ManyDaysLimitsPackge;
  // Until the record has arrived, the function is assumed to have content.
  if (!package.Loaded()) return true;
  // With enable at 2 the package is over at once; with 0 it lasts only while rest_time is at least
  // 1. Other values go on to the count of days.
  if (package->enable() == 2 || (package->enable() == 0 && package->rest_time() < 1)) return false;
  const auto row = Utils::Table::Load<DRSeveralDaysReward>(Const::ManyDaysLimitsPackageId);
  // Without the package's row the count is 0, which equals a record without reward days and gives
  // false.
  const size_t days = row ? Utils::Table::Group(&DRActivitySignIn::Group, row->Group).size() : 0;
  // With 7 days in the group, 5 entries in reward_days keep the function and 7 end it.
  return size_t(package->reward_days_size()) != days;
}

// The template parameter stands in for a captured value, so that each instance is a plain function
// whose address fits into kContent. The special parameter is not needed here.
template <ActivityType page>
bool OnPage(int32_t) {
  return !Global<Activities>().OnPage(page).empty();
}
// The festival activities share one page and are told apart by the type in their row.
template <FestivalActivityType kind>
bool OnFestivalPage(int32_t) {
  auto festive = Global<Activities>().OnPage(ActivityType::Festivate);
  return Any(festive, [](auto& activity) { return activity.row->Type == int32_t(kind); });
}
template <StoreType type>
bool Draws(int32_t) {
  return HasDraw(type);
}

// A plain function pointer, so a rule written as a lambda must not capture anything.
struct ContentRow {
  Function function;
  bool (*there)(int32_t special);
};
// The search stops at the first match, so a second row for the same function would have no effect.
constexpr ContentRow kContent[] = {
    {Function::RechargeAward, [](int32_t) { return FirstRecharge(); }},
    {Function::SevenDays, [](int32_t) { return SevenDays(); }},
    {Function::NoviceSignIn, [](int32_t) { return NoviceSignIn(); }},
    {Function::LimitGift, HasLimitGift},
    {Function::ActivityRecharge,
     [](int32_t special) {
       auto& awards = Global<ResidentAwards>();
       if (Runs(awards.ActivityRechargeAward)) return true;
       // A negative parameter asks about the entry as a whole, which any of the four awards keeps
       // there once the function has opened. With 0 or more, only the recharge award counts.
       return special < 0 && Global<Functions>().HasOpened(Function::ActivityRecharge) &&
              (Runs(awards.ActivitySignInAward) || Runs(awards.ActivityTaskAward) ||
               Runs(awards.ActivityDiamondCostAward));
     }},
    {Function::ActivityTask, [](int32_t) { return Runs(Global<ResidentAwards>().ActivityTaskAward); }},
    {Function::ActivityDiamondCost,
     [](int32_t) { return Runs(Global<ResidentAwards>().ActivityDiamondCostAward); }},
    {Function::BattlePass, [](int32_t) { return HasBattlePass(); }},
    {Function::CoiledRecharge, [](int32_t) { return HasCoiledRecharge(); }},
    {Function::BlindBox,
     [](int32_t) {
       // Both must hold: the player has recharged enough in total, and a draw is running now.
       return Global<PlayerAccount>().UserInfo->recharge_amount() >=
                  Const::GetTableFloatConst(int32_t(ConstType::BlindBoxTarget)) &&
              HasDraw(StoreType::BlindBox);
     }},
    {Function::StarSummon, Draws<StoreType::GemsRole>},
    {Function::ChipTreasure, Draws<StoreType::ChipCardPools>},
    {Function::AccTreasure, Draws<StoreType::AccCardPools>},
    {Function::Security,
     [](int32_t) {
       // Has no content of its own: one unlocked function among the four draws is enough.
       return Any(std::array{Function::BlindBox, Function::StarSummon, Function::ChipTreasure,
                             Function::AccTreasure},
                  [](Function draw) { return Global<Functions>().FuncUnLock(draw); });
     }},
    {Function::FestivalActivity, OnPage<ActivityType::Festivate>},
    {Function::NewActivity, OnPage<ActivityType::Gacha>},
    {Function::PayActivity, OnPage<ActivityType::PayGacha>},
    {Function::ManyDaysLimitsPackage, [](int32_t) { return HasManyDaysPackage(); }},
    {Function::LevelTask, [](int32_t) { return HasTargetTask(); }},
    {Function::NewbieRecharge, [](int32_t) { return HasNewbieRecharge(); }},
    {Function::Payback,
     [](int32_t) { return Global<Activities>().Open(FestivalActivityType::PayBack).id > 0; }},
    {Function::LuckyDraw, OnFestivalPage<FestivalActivityType::LuckyDraw>},
    {Function::HalloweenActivity, OnFestivalPage<FestivalActivityType::Halloween>},
    {Function::NewTotalRecharge, OnFestivalPage<FestivalActivityType::NewCumulativeRecharge>},
    {Function::DragonTreasure, OnFestivalPage<FestivalActivityType::DragonTreasure>},
};

}  // namespace

// Despite the name, true means that the function has content and false that nothing is left in it.
// A function without a row in kContent gets true.
bool Functions::CloseFunction(Function function, int32_t SpecialPara) const {
  for (auto& row : kContent)
    if (row.function == function) return row.there(SpecialPara);
  return true;
}
