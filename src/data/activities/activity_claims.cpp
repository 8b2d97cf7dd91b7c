/*
 * Builds the reward ladders of recharge and training activities, claims their steps and tells
 * which trial levels are open. A ladder joins table rows with the player's record, so it is made
 * anew at each call. A claim asks the server, then writes the returned entry into the held record,
 * from which the next ladder shows the step as claimed. The free functions take their record as an
 * argument and do not touch the feature's own.
 */
#include "data/activities/activity_claims.h"

#include "activity.pb.h"
#include "data/activities/activities.h"
#include "data/core/ask_into.h"
#include "data/heroes/heroes.h"
#include "data/offers/purchases.h"
#include "data/player/red_dots.h"
#include "inventory.pb.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "tables/hero_tables.h"
#include "tables/recharge_tables.h"
#include "user.pb.h"
#include "util/table.h"

using namespace proto::activity;
using proto::user::GachaTrialDatas;
using Utils::Table::Group;

namespace {

void UpdateRechargeDots() {
  for (const RedDotType type : {RedDotType::FestivalActivity, RedDotType::NewTotalRecharge})
    UpdateRedHot(type);
}

}  // namespace

std::vector<Milestone> RechargeLadderOf(const DRActivityList& activity,
                                        const ActivityTotalRechargeData* paid) {
  std::vector<Milestone> ladder;
  const auto add = [&](int32_t id, float dollars, const IntMap& award) {
    // Without a purchase record the progress is 0 and no step counts as claimed, but the whole
    // ladder is still listed.
    ladder.push_back({id, dollars, paid ? float(paid->recharge_amount()) : 0,
                      paid && paid->rewards().contains(id), award});
  };
  // The two kinds keep their steps in different tables with different column names; RelatId picks
  // the group in either.
  if (activity.Type == int32_t(Const::TableDefine::FestivalActivityType::NewCumulativeRecharge))
    for (const auto* row : Group(&DRTotalRecharge::Group, activity.RelatId))
      add(row->Id, row->Amount, row->Award);
  else
    for (const auto* row : Group(&DRActivityRecharge::Type, activity.RelatId))
      add(row->Id, row->Recharge, row->Award);
  return ladder;
}

const DRGachaTrail* TrialBefore(const DRGachaTrail& trial) {
  const auto& chain = Group(&DRGachaTrail::Group, trial.Group);
  // The chain's order comes from the group, not from the size of the ids: in a chain 11, 15, 12
  // the level before 12 is 15.
  const auto found = std::ranges::find(chain, trial.Id, &DRGachaTrail::Id);
  return found == chain.begin() ? nullptr : *std::prev(found);
}

bool IsTrialCleared(const GachaTrialDatas& record, const DRGachaTrail& trial) {
  const auto* chain = Find(record.data(), trial.Group);
  const auto* level = chain ? Find(chain->levels(), trial.Id) : nullptr;
  // A group or level that the record lacks counts as not cleared.
  return level && level->first_reward();
}

bool IsTrialUnlocked(const GachaTrialDatas& record, const DRGachaTrail& trial) {
  const DRGachaTrail* before = TrialBefore(trial);
  return !before || IsTrialCleared(record, *before);
}

// A purchase's answer brings the new totals along.
void ActivityClaims::Start() { Global<Purchases>().Delivered.Add(Owner(*this), UpdateRechargeDots); }

std::vector<Milestone> ActivityClaims::RechargeLadder(const DRActivityList& activity) const {
  return RechargeLadderOf(activity, Find(ActivityRechargeInfo->data(), activity.Id));
}

Task<bool> ActivityClaims::RepReceiveActivityRechargeAward(int32_t actId, int32_t id) {
  ActivityTotalRechargeRewardReq request;
  request.set_act_id(actId);
  request.set_id(id);
  const auto answer =
      co_await Ask<ActivityTotalRechargeRewardRes>({"rpc_activity_totalrecharge_reward", request, true});
  if (!answer) co_return false;
  // StoreEntry refuses an activity that the record does not hold. The result is then false
  // although the server has answered, and the dots are updated all the same.
  const bool known = StoreEntry(ActivityRechargeInfo, *answer);
  UpdateRechargeDots();
  co_return known;
}

std::vector<Milestone> ActivityClaims::CultivationLadder(const DRActivityList& activity) const {
  const auto* claims = Find(RoleCultivateInfo->data(), activity.Id);
  std::vector<Milestone> ladder;
  for (const auto* row : Group(&DRRoleCultivate::Group, activity.RelatId)) {
    // The hero is looked up for each row, since each row names its own.
    const auto hero = Global<Heroes>().GetRole(row->Roleid);
    ladder.push_back({row->Id, float(row->RoleLV), hero ? float(hero->level()) : 0,
                      claims && claims->reward().contains(row->Id), row->Reward});
  }
  return ladder;
}

Task<bool> ActivityClaims::ReqReceiveRoleCultivateAward(int32_t actId, int32_t rewardId) {
  ActivityRoleCultivateReq request;
  request.set_act_id(actId);
  request.set_reward_id(rewardId);
  const auto answer =
      co_await Ask<ActivityRoleCultivateRes>({"rpc_activity_role_cultivate_reward", request, true});
  if (!answer) co_return false;
  // Unlike StoreEntry, this creates the entry if the record has none for the activity, so a first
  // claim is kept as well.
  RoleCultivateInfo.Change([&](auto& info) { (*info.mutable_data())[answer->act_id()] = answer->data(); });
  co_return true;
}

Task<bool> ActivityClaims::ReqGachaTrailInfo() {
  return AskInto({"rpc_gacha_trial_info", "", false}, TrailInfo);
}
