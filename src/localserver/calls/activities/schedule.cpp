// The calendar of activities: localserver/schedule.h.
#include "localserver/schedule.h"

#include "activity.pb.h"
#include "localserver/checks.h"
#include "localserver/functions.h"
#include "tables/activity_tables.h"
#include "util/table.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using Const::TableDefine::FestivalActivityType;

constexpr int64_t kCycle = 28 * Utils::TimeHelp::day;

struct SeenRuns {
  engine::OrderedMap<int32_t, int64_t> begin;  // activity → begin of the last run that NewRuns returned
  DESCRIBE(begin)
};

std::optional<Window> RunAt(const DRActivityList& activity, int64_t now) {
  const auto run = NextRunOf(activity, now);
  return run && run->begin <= now ? run : std::nullopt;
}

std::string ListRunning(CallContext& call) {
  proto::activity::ActivityInfoList list;
  for (const DRActivityList& activity : Utils::Table::LoadAll<DRActivityList>()) {
    const auto run = RunAt(activity, call.now);
    if (!run) continue;
    auto& info = (*list.mutable_infos())[activity.Id];
    info.set_begintime(run->begin);
    info.set_endtime(run->end);
  }
  return ToJson(list);
}

constexpr CallRow kCalls[] = {{"rpc_activity_info", ListRunning}};

}  // namespace

std::optional<Window> NextRunOf(const DRActivityList& activity, int64_t now) {
  const Window first{activity.OpenTime, activity.EndTime};
  const int64_t length = first.end - first.begin;
  if (length <= 0) return std::nullopt;
  if (length >= kCycle) return now < first.end ? std::optional(first) : std::nullopt;
  const int64_t sinceLastEnd = ((now - first.end) % kCycle + kCycle) % kCycle;
  const int64_t end = now - sinceLastEnd + kCycle;
  return Window{end - length, end};
}

std::vector<ActivityRun> RunsAt(FestivalActivityType kind, int64_t time) {
  std::vector<ActivityRun> runs;
  for (const DRActivityList* row : Utils::Table::Group(&DRActivityList::Type, int32_t(kind)))
    if (const auto run = RunAt(*row, time)) runs.push_back({*run, row});
  return runs;
}

std::vector<ActivityRun> RunningActivities(const CallContext& call, FestivalActivityType kind) {
  return RunsAt(kind, call.now);
}

std::optional<Window> ActivityWindow(CallContext& call, FestivalActivityType kind, int32_t content) {
  for (const ActivityRun& run : RunningActivities(call, kind))
    if (run.row->RelatId == content) return run;
  return std::nullopt;
}

ActivityRun RequireActivity(const CallContext& call, int32_t id, FestivalActivityType kind) {
  for (const ActivityRun& run : RunningActivities(call, kind))
    if (run.row->Id == id) return run;
  throw Refusal(errors::OutDate);
}

ActivityRun RequireActivity(const CallContext& call, FestivalActivityType kind) {
  const auto running = RunningActivities(call, kind);
  Require(!running.empty(), errors::OutDate);
  return running.front();
}

std::vector<ActivityRun> NewRuns(CallContext& call, FestivalActivityType kind) {
  auto runs = RunningActivities(call, kind);
  std::erase_if(runs,
                [&](auto& run) { return call.player.Get<SeenRuns>().begin.Get(run.row->Id) >= run.begin; });
  for (const ActivityRun& run : runs) call.player.Change<SeenRuns>().begin.Set(run.row->Id, run.begin);
  return runs;
}

bool CanEnter(CallContext& call, const DRActivityList& activity) {
  using Const::TableDefine::ActivityType, Const::TableDefine::Function;
  constexpr std::pair<ActivityType, Function> kHosts[] = {
      {ActivityType::Festivate, Function::FestivalActivity},
      {ActivityType::Gacha, Function::NewActivity},
      {ActivityType::PayGacha, Function::PayActivity},
  };
  return std::ranges::all_of(kHosts, [&](auto& host) {
    return int32_t(host.first) != activity.ActivityType || HasOpened(call, host.second);
  });
}

std::vector<ActivityRun> EndedRuns(const CallContext& call, FestivalActivityType kind) {
  if (call.last_day_end == 0) return {};
  auto runs = RunsAt(kind, call.last_day_end - 1);
  std::erase_if(runs, [&](const ActivityRun& run) { return run.end > call.now; });
  return runs;
}

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
