#pragma once
// The calendar of activities. A row of ActivityList gives the first run of its activity, which then repeats
// every four weeks; a run of four weeks or more is held once. Pools and shops that belong to an activity are
// open while it is.
#include <optional>

#include "framework/enumerations/activities.h"
#include "localserver/call_context.h"

struct DRActivityList;

namespace localserver {

struct Window {
  int64_t begin = 0, end = 0;  // Unix seconds; the end is excluded
};

// One run of an activity.
struct ActivityRun : Window {
  const DRActivityList* row = nullptr;
};

// The run that holds `now`, else the next one; nullopt when the activity will not run again.
std::optional<Window> NextRunOf(const DRActivityList& activity, int64_t now);

// The activities of a kind that run at a time, or now; in table order.
std::vector<ActivityRun> RunsAt(Const::TableDefine::FestivalActivityType kind, int64_t time);
std::vector<ActivityRun> RunningActivities(const CallContext& call,
                                           Const::TableDefine::FestivalActivityType kind);

// The present run of the activity of this kind whose RelatId is `content`; nullopt when none runs.
std::optional<Window> ActivityWindow(CallContext& call, Const::TableDefine::FestivalActivityType kind,
                                     int32_t content);

// The activity that a request names, or the first of its kind. Both refuse with OutDate unless it runs: the
// client offers nothing before the begin.
ActivityRun RequireActivity(const CallContext& call, int32_t id,
                            Const::TableDefine::FestivalActivityType kind);
ActivityRun RequireActivity(const CallContext& call, Const::TableDefine::FestivalActivityType kind);

// The runs of a kind that this player meets for the first time; each is returned once. The group that keeps
// the kind's record calls this from its `new_day` hook and resets the record: runs begin at midnight.
std::vector<ActivityRun> NewRuns(CallContext& call, Const::TableDefine::FestivalActivityType kind);

// Whether the function of the host that shows the activity has opened.
bool CanEnter(CallContext& call, const DRActivityList& activity);

// For `ends` and `new_day` hooks: the runs of a kind that have ended since the player's last visit, which was
// during them. What he has left unclaimed there comes by mail.
std::vector<ActivityRun> EndedRuns(const CallContext& call, Const::TableDefine::FestivalActivityType kind);

}  // namespace localserver
