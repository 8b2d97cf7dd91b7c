// The ranking of a draw activity, by draws made during its run. The other players are the neighbours. When
// the run has ended, the reward of the player's place arrives by mail.
#include "activity.pb.h"
#include "consts.pb.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "localserver/calls/guild/neighbours.h"
#include "localserver/checks.h"
#include "localserver/heroes.h"
#include "localserver/mail.h"
#include "localserver/schedule.h"
#include "localserver/wallet.h"
#include "shop.pb.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "tables/patterns.h"
#include "task.pb.h"
#include "util/collections.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using Const::TableDefine::FestivalActivityType;
using proto::activity::ActivityGachaRankRecord;
using Utils::TimeHelp::day;

constexpr int32_t kListedPlaces = 100, kTopPlaces = 10;
// A neighbour spends his savings on his first visit; later he draws a few times a day. Both grow with his
// level.
constexpr int32_t kFirstDrawsPerLevel = 2, kLevelsPerDailyDraw = 4;

// The player's part in one run. It outlasts the pool, which closes with the run.
struct RankedRun {
  int64_t begin = 0, end = 0;
  int32_t draws = 0;
  DESCRIBE(begin, end, draws)
};
struct RankedRuns {
  engine::OrderedMap<int32_t, RankedRun> byActivity;
  DESCRIBE(byActivity)
};

int32_t DrawsOf(const DRNeighbour& neighbour, int64_t begin, int64_t until) {
  int32_t draws = 0;
  for (int64_t date = begin; date < until; date += day) {
    const auto visit = VisitTime(neighbour, date);
    if (!visit || *visit > until) continue;
    if (draws == 0) draws = neighbour.Level * kFirstDrawsPerLevel;
    draws += DailyRandom(Topic::Draws, neighbour.Id, date).Range(0, neighbour.Level / kLevelsPerDailyDraw);
  }
  return draws;
}

ActivityGachaRankRecord RecordOf(CallContext& call, const DRNeighbour& neighbour, int32_t draws) {
  ActivityGachaRankRecord record;
  record.set_user_id(UserIdOf(neighbour));
  record.set_user_name(NameFor(call, neighbour.Nick));
  record.set_level(neighbour.Level);
  record.set_role_id(std::to_string(neighbour.RoleId));
  record.set_value(draws);
  return record;
}

ActivityGachaRankRecord OwnRecord(CallContext& call, int32_t draws) {
  ActivityGachaRankRecord record;
  record.set_user_id(call.user);
  record.set_user_name(call.user_name);
  record.set_level(PlayerLevel(call));
  record.set_role_id(LeadingHero(call).role_id());
  record.set_role_skin(LeadingHero(call).skin());
  record.set_value(draws);
  return record;
}

// Everybody who has drawn, the best first; the player wins ties. A top place stays vacant rather than go to
// somebody with too few draws.
proto::activity::ActivityGachaRankInfo Ranking(CallContext& call, const RankedRun& run) {
  std::vector<ActivityGachaRankRecord> records{OwnRecord(call, run.draws)};
  for (const DRNeighbour& neighbour : Utils::Table::LoadAll<DRNeighbour>())
    records.push_back(RecordOf(call, neighbour, DrawsOf(neighbour, run.begin, std::min(call.now, run.end))));
  std::erase_if(records, [](auto& record) { return record.value() < 1; });
  Utils::Collections::StableSort(records, [](auto& record) { return -record.value(); });

  const int32_t drawsForTop = Const::GetTableConst(proto::consts::GachaRankTop10Times);
  proto::activity::ActivityGachaRankInfo ranking;
  int32_t place = 0;
  for (ActivityGachaRankRecord& record : records) {
    if (record.value() < drawsForTop) place = std::max(place, kTopPlaces);
    record.set_rank(++place);
    if (place <= kListedPlaces) *ranking.add_records() = record;
    if (record.user_id() == call.user) *ranking.mutable_self_record() = record;
  }
  return ranking;
}

// The ranking's RelatId is the schedule row of its pool.
RankedRun PresentRun(CallContext& call, const ActivityRun& run) {
  RankedRun ranked{run.begin, run.end};
  for (auto& [shop, pool] : call.player.Get<proto::shop::ShopInfo>().activity_gacha().gachas())
    if (pool.id() == run.row->RelatId && pool.end_time() > call.now) ranked.draws = pool.total_count();
  return ranked;
}

std::string GetRanking(CallContext& call) {
  const auto request = call.Read<proto::activity::ActivityGachaRankReq>();
  const ActivityRun run = RequireActivity(call, request.act_id(), FestivalActivityType::Rank);
  return ToJson(Ranking(call, PresentRun(call, run)));
}

void NoteDraws(CallContext& call, TaskProgressStep step) {
  if (step.what != proto::task::GachaType9Times) return;
  for (const ActivityRun& run : RunningActivities(call, FestivalActivityType::Rank))
    if (const RankedRun ranked = PresentRun(call, run); ranked.draws > 0)
      call.player.Change<RankedRuns>().byActivity.Set(run.row->Id, ranked);
}

void PayEndedRuns(CallContext& call) {
  const RankedRuns runs = call.player.Get<RankedRuns>();
  for (auto& [id, run] : runs.byActivity) {
    if (call.now < run.end) continue;
    call.player.Change<RankedRuns>().byActivity.Erase(id);
    const auto activity = Utils::Table::Load<DRActivityList>(id);
    if (!activity) continue;
    const int32_t place = Ranking(call, run).self_record().rank();
    const auto& bands = Utils::Table::Group(&DRGachaRank::Type, activity->RelatId);
    const auto pool = Utils::Table::Load<DRGachaSchedule>(activity->RelatId);
    const std::string event = pool ? TextFor(call, pool->Name) : "";
    if (const DRGachaRank* band = InRange(bands, &DRGachaRank::Rank, place))
      SendMail(call, {"Activity_DrawRankMail", {std::to_string(place), event}, band->RankAward});
  }
}

constexpr CallRow kCalls[] = {{"rpc_activity_gacha_rankings", GetRanking}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .new_day = PayEndedRuns, .count = NoteDraws);

}  // namespace localserver
