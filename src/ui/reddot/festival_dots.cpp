// Red dots of the activity hosts and of the summon hub.
#include "ui/reddot/festival_dots.h"

#include "activity.pb.h"
#include "data/activities/activity_claims.h"
#include "data/activities/activity_sign_ins.h"
#include "data/activities/cards_and_votes.h"
#include "data/activities/gacha_times.h"
#include "data/offers/gift_packs.h"
#include "data/offers/passes.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "data/shop/shop.h"
#include "data/tasks/tasks.h"
#include "shop.pb.h"
#include "tables/activity_shop_tables.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/pass_tables.h"
#include "util/event_days.h"

using namespace Const::TableDefine;
using Utils::Table::Group;
using Utils::Table::Load;
using Utils::TimeHelp::CurTime;

// An open cultivation activity belongs to the pool only if its Id is the pool's CultivateGroup;
// another pool's gives null.
Row<DRActivityList> CultivationOf(const DRGachaSchedule& pool, const OpenActivities& open) {
  const auto found = open.find(FestivalActivityType::RoleCultivate);
  return found != open.end() && found->second->Id == pool.CultivateGroup ? found->second : nullptr;
}

// The link runs the other way than for cultivation: the activity's RelatId names the pool, while
// the pool's TimesRewardID only has to be above 0.
Row<DRActivityList> TimesRewardOf(const DRGachaSchedule& pool, const OpenActivities& open) {
  const auto found = open.find(FestivalActivityType::GachaTimesAward);
  const bool runs = pool.TimesRewardID > 0 && found != open.end() && found->second->RelatId == pool.Id;
  return runs ? found->second : nullptr;
}

// The draw record is found by ShopId. A null pool or one without a record has nothing to claim.
// Whether the activity is open is not asked here; HasPoolReward does that first.
bool MainRedDotFunction::GachaTimesAward(Row<DRGachaSchedule> pool) {
  const auto* unit = pool ? Find(Global<Shop>().ShopInfo->activity_gacha().gachas(), pool->ShopId) : nullptr;
  return unit && AnyClaimable(GachaTimesLadder(*unit));
}

// A null pool is looked up as id 0 and gives false when no row is found. As above, the caller
// checks that the activity is open.
bool MainRedDotFunction::GachaCultivateAward(Row<DRGachaSchedule> pool) {
  const auto activity = Load<DRActivityList>(pool ? pool->CultivateGroup : 0);
  return activity && AnyClaimable(Global<ActivityClaims>().CultivationLadder(*activity));
}

namespace {

// ---- The pages of the hosts

bool FestivalActivitySignInRedDot(const DRActivityList& activity) {
  // StateOfDay gets a raw pointer, so this local has to keep the record for the whole scan.
  const SignDataPtr record = Global<ActivitySignIns>().RecordOf(activity.Id).data;
  return std::ranges::any_of(Group(&DRActivitySignIn::Group, activity.RelatId), [&](auto* day) {
    return StateOfDay(*day, record.get()) == ClaimState::Claimable;
  });
}

bool FestivalActivityGiftRedDot(const DRActivityList& activity) {
  return Global<GiftPacks>().HasVideoPackLeft(activity.RelatId);
}

bool FestivalActivityTaskRedDot(const DRActivityList& activity) {
  return Global<Tasks>().IsReceiveCommonTask(activity.RelatId);
}

bool FestivalActivityCumuRechargeRedDot(const DRActivityList& activity) {
  return AnyClaimable(Global<ActivityClaims>().RechargeLadder(activity));
}

// Counts the days from the activity's begin and asks only the steps unlocked by then: on day 3 a
// step with UnlockDays 3 is asked, one with 4 is not.
bool IsActivityBattlePass(const DRActivityList& activity) {
  const int32_t day = Utils::TimeHelp::DayNumber(Global<Activities>().Listed(activity.Id).begin);
  return std::ranges::any_of(Group(&DRBattlePass::Type, activity.RelatId), [&](const DRBattlePass* step) {
    return step->UnlockDays <= day && Global<Passes>().IsReveiveBattlePass(*step);
  });
}

// A reward counts only while its activity is open under this host, so the same pool can answer
// differently for another host.
bool HasPoolReward(Row<DRGachaSchedule> pool, ActivityType host) {
  if (!pool) return false;
  const OpenActivities open = Global<Activities>().GetOpenActivityType(host);
  return (TimesRewardOf(*pool, open) && MainRedDotFunction::GachaTimesAward(pool)) ||
         (CultivationOf(*pool, open) && MainRedDotFunction::GachaCultivateAward(pool));
}

// The activity's own ActivityType is the host whose open activities are searched for the pool's
// rewards.
bool ActivityGachaRedDot(const DRActivityList& activity) {
  return HasPoolReward(Load<DRGachaSchedule>(activity.RelatId), ActivityType(activity.ActivityType));
}

bool FestivalActivityTurnCardRedDot(const DRActivityList& activity) {
  const auto cards = Load<DRActivityGacha>(activity.RelatId);
  // The pointer that Board returns lives until the end of this statement, long enough for the raw
  // pointer passed to CardLadder.
  return cards && AnyClaimable(CardLadder(*cards, Global<CardsAndVotes>().Board(activity.Id).get()));
}

bool FestivalActivityVoteRedDot(const DRActivityList& activity) {
  const auto& votes = *Global<CardsAndVotes>().ActivityVoteInfo;
  // There is one vote record for all vote activities, so it says something about this one only if
  // the ids agree.
  if (votes.act_id() != activity.Id) return false;
  return std::ranges::any_of(Group(&DRActivityVote::Group, activity.RelatId), [&](const DRActivityVote* row) {
    const VoteRound round(*row, votes);
    // While a round runs, a vote item left to spend lights the dot; outside that time only a prize
    // does, however many items remain.
    return round.Running(CurTime()) ? Global<Wallet>().GetItemCount(row->VoteItem) > 0
                                    : round.HasPrize(CurTime());
  });
}

// Pairs each page with its check. RelatId means something else on each page, such as a group of
// sign-in days, a battle pass type or a pool's id, so a check must only get an activity of its own
// page. A page missing here never lights.
constexpr struct {
  FestivalActivityType page;
  bool (*holds)(const DRActivityList&);
} kPageDots[] = {
    {FestivalActivityType::SignIn, FestivalActivitySignInRedDot},
    {FestivalActivityType::GiftBag, FestivalActivityGiftRedDot},
    {FestivalActivityType::Task, FestivalActivityTaskRedDot},
    {FestivalActivityType::CumulativeRecharge, FestivalActivityCumuRechargeRedDot},
    {FestivalActivityType::BattlePass, IsActivityBattlePass},
    {FestivalActivityType::Gacha, ActivityGachaRedDot},
    {FestivalActivityType::TurnCard, FestivalActivityTurnCardRedDot},
    {FestivalActivityType::Vote, FestivalActivityVoteRedDot},
};

// `type` is a page's FestivalActivityType; below 1: any page.
template <ActivityType host>
bool NewActivityRedDot(int32_t type) {
  // One function is made per host, since a rule's check receives nothing but the widget's
  // argument.
  const OpenActivities open = Global<Activities>().GetOpenActivityType(host);
  return std::ranges::any_of(kPageDots, [&](const auto& dot) {
    if (type >= 1 && FestivalActivityType(type) != dot.page) return false;
    // The page's check runs only when the host has such an activity open, so it never gets a null
    // row.
    const auto found = open.find(dot.page);
    return found != open.end() && dot.holds(*found->second);
  });
}

// ---- The summon hub

constexpr struct Summon {
  // Compared with a pool's ShopType to find its summon.
  StoreType store;
  // Must be unlocked, or the summon's pools are skipped.
  Function function;
  // The host under which the pools' reward activities are looked up.
  ActivityType host;
} kSummons[] = {
    {StoreType::BlindBox, Function::BlindBox, ActivityType::BlindBox},
    {StoreType::GemsRole, Function::StarSummon, ActivityType::StarSummon},
};

// `type` is a StoreType, whose first running pool decides; below 1: any pool of both summons.
bool BlindBoxRedDot(int32_t type) {
  // The order matters when a type is given, because the first pool that passes the filters decides
  // alone.
  for (const auto& [id, unit] : InOrder(Global<Shop>().ShopInfo->activity_gacha().gachas())) {
    const auto pool = Load<DRGachaSchedule>(unit.id());
    // The start belongs to the running time and the end does not: a pool from 100 to 200 runs at
    // 100 and no longer at 200.
    if (!pool || CurTime() < unit.start_time() || CurTime() >= unit.end_time()) continue;
    if (type >= 1 && pool->ShopType != type) continue;
    const auto summon = std::ranges::find(kSummons, StoreType(pool->ShopType), &Summon::store);
    // A pool of a store outside kSummons is skipped, and so is one whose summon is still locked.
    if (summon == std::end(kSummons) || !Global<Functions>().FuncUnLock(summon->function)) continue;
    // A free draw is left while the day's count is below FreeTimes: with FreeTimes 1, a count of 0
    // lights the dot and 1 does not.
    if (HasPoolReward(pool, summon->host) || unit.daily_free_count() < pool->FreeTimes) return true;
    // Later pools of the same store are not asked, even if they hold a reward.
    if (type >= 1) return false;
  }
  return false;
}

}  // namespace

RED_DOT_RULES({RedDotType::FestivalActivity, NewActivityRedDot<ActivityType::Festivate>,
               Function::FestivalActivity},
              {RedDotType::NewActivity, NewActivityRedDot<ActivityType::Gacha>, Function::NewActivity},
              {RedDotType::PayGachaActivity, NewActivityRedDot<ActivityType::PayGacha>,
               Function::PayActivity},
              {RedDotType::BlindBox, BlindBoxRedDot});
