// The calendar of activities: localserver/schedule.h.
#include "localserver/schedule.h"

#include "activity.pb.h"
#include "localserver/checks.h"
#include "localserver/functions.h"
#include "tables/activity_tables.h"
#include "util/contains.h"
#include "util/table.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using Const::TableDefine::FestivalActivityType;

// Four weeks are whole weeks, so each repeat falls on the same weekdays as the run in the table.
constexpr int64_t kCycle = 28 * Utils::TimeHelp::day;

// NewRuns writes this memory. RunningActivities and EndedRuns compare it with the tables to
// recognise a run whose times have been changed since.
struct SeenRuns {
  engine::OrderedMap<int32_t, int64_t> begin;  // activity → begin of the last run that NewRuns returned
  engine::OrderedMap<int32_t, int64_t> end;    // and its end, as the tables had it on his last visit
  DESCRIBE(begin, end)
};

// NextRunOf may return a run that still lies ahead, which is dropped here. A run includes its
// begin but not its end.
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

// Counts from the latest end of a cycle to the next one. With a table run from day 0 to 10, day 40
// is 2 days past the end on day 38, so the next end is 40 - 2 + 28 = 66 and the run is 56 to 66.
// The cycle also reaches back before OpenTime.
std::optional<Window> NextRunOf(const DRActivityList& activity, int64_t now) {
  const Window first{activity.OpenTime, activity.EndTime};
  const int64_t length = first.end - first.begin;
  if (length <= 0) return std::nullopt;
  // A run as long as the cycle would overlap its own repeat, so it takes place once, as the table
  // has it.
  if (length >= kCycle) return now < first.end ? std::optional(first) : std::nullopt;
  // The remainder of a negative number is negative in C++, so a time before the first end needs
  // the second step to land in 0 to kCycle - 1.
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
  auto runs = RunsAt(kind, call.now);
  if (!call.mailed) return runs;
  // What is claimed by mail may belong to a run that an update has cut short.
  const auto& seen = call.player.Get<SeenRuns>();
  for (const DRActivityList* row : Utils::Table::Group(&DRActivityList::Type, int32_t(kind))) {
    // The remembered window must still contain the time of the call, and a row that the tables
    // already show as running is not added twice.
    const Window run{seen.begin.Get(row->Id), seen.end.Get(row->Id)};
    if (run.begin <= call.now && call.now < run.end && !Contains(runs, row, &ActivityRun::row))
      runs.push_back({run, row});
  }
  return runs;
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

// If several activities of the kind are running, the first in table order is taken.
ActivityRun RequireActivity(const CallContext& call, FestivalActivityType kind) {
  const auto running = RunningActivities(call, kind);
  Require(!running.empty(), errors::OutDate);
  return running.front();
}

// Returns a run once: its begin is stored here, so asking again for the same kind finds nothing
// new. It also overwrites the ends that EndedRuns reads, so EndedRuns has to come first.
std::vector<ActivityRun> NewRuns(CallContext& call, FestivalActivityType kind) {
  auto& seen = call.player.Change<SeenRuns>();
  std::vector<ActivityRun> fresh;
  for (const DRActivityList* row : Utils::Table::Group(&DRActivityList::Type, int32_t(kind))) {
    const auto run = RunAt(*row, call.now);
    const int64_t end = seen.end.Get(row->Id);
    // An update may have moved the begin of the run that he is in.
    if (run && run->begin > seen.begin.Get(row->Id) && run->begin >= end) {
      seen.begin.Set(row->Id, run->begin);
      fresh.push_back({*run, row});
    }
    // Without a run, a remembered end in the future is pulled back to now. If day 10 was
    // remembered and the run is gone on day 6, the end becomes 6, and a run that begins on day 8
    // still counts as new.
    seen.end.Set(row->Id, run ? run->end : std::min(end, call.now));
  }
  return fresh;
}

bool CanEnter(CallContext& call, const DRActivityList& activity) {
  using Const::TableDefine::ActivityType, Const::TableDefine::Function;
  constexpr std::pair<ActivityType, Function> kHosts[] = {
      {ActivityType::Festivate, Function::FestivalActivity},
      {ActivityType::Gacha, Function::NewActivity},
      {ActivityType::PayGacha, Function::PayActivity},
  };
  // An activity type that is not in the list passes every test and may be entered.
  return std::ranges::all_of(kHosts, [&](auto& host) {
    return int32_t(host.first) != activity.ActivityType || HasOpened(call, host.second);
  });
}

std::vector<ActivityRun> EndedRuns(const CallContext& call, FestivalActivityType kind) {
  if (call.last_day_end == 0) return {};
  const auto& seen = call.player.Get<SeenRuns>();
  std::vector<ActivityRun> runs;
  for (const DRActivityList* row : Utils::Table::Group(&DRActivityList::Type, int32_t(kind))) {
    // The last moment of his last day, since a run that ended exactly at midnight was still open
    // to him then. Runs that both began and ended while he was away are not found.
    auto run = RunAt(*row, call.last_day_end - 1);
    // It ran on his last visit, and an update has moved its end before that.
    if (!run && seen.end.Get(row->Id) >= call.last_day_end)
      run = Window{seen.begin.Get(row->Id), call.last_day_end};
    if (run && run->end <= call.now) runs.push_back({*run, row});
  }
  return runs;
}

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
