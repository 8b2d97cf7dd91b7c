// The trial levels of a draw activity: a chain of battles, each of which pays for its first victory in a run.
#include "data/activities/activity_claims.h"
#include "localserver/checks.h"
#include "localserver/records.h"
#include "localserver/runs.h"
#include "localserver/schedule.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "tables/level_tables.h"
#include "user.pb.h"

namespace localserver {
namespace {

using proto::user::GachaTrialDatas;

constexpr auto kKind = Const::TableDefine::FestivalActivityType::Trail;

const DRGachaTrail& TrialOf(const DRLevel& level) {
  const auto trial = Utils::Table::First(&DRGachaTrail::LevelID, level.Id);
  Require(bool(trial), errors::NotOpen);
  return *trial;
}

void NewDay(CallContext& call) {
  for (const ActivityRun& run : NewRuns(call, kKind))
    call.player.Change<GachaTrialDatas>().mutable_data()->erase(run.row->RelatId);
}

constexpr CallRow kCalls[] = {{"rpc_gacha_trial_info", Record<GachaTrialDatas>}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .new_day = NewDay);

void AdmitToHeroTrial(CallContext& call, const DRLevel& level, Run&) {
  const DRGachaTrail& trial = TrialOf(level);
  Require(ActivityWindow(call, kKind, trial.Group).has_value(), errors::OutDate);
  Require(IsTrialUnlocked(call.player.Get<GachaTrialDatas>(), trial), errors::PreNotFinish);
}

// A battle that began in time also counts when the activity has ended meanwhile.
IntMap SettleHeroTrial(CallContext& call, const DRLevel& level, const Run&,
                       const proto::user::ArgLevelSettle& result) {
  const DRGachaTrail& trial = TrialOf(level);
  auto& chain = (*call.player.Change<GachaTrialDatas>().mutable_data())[trial.Group];
  auto& record = (*chain.mutable_levels())[trial.Id];
  record.set_times(record.times() + 1);
  if (!result.victory() || record.first_reward()) return {};
  record.set_first_reward(true);
  return trial.FirstReward;
}

}  // namespace localserver
