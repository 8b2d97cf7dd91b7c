#pragma once
// For kinds of activity whose record is a map `data` with one entry for each activity.
#include "framework/enumerations/activities.h"
#include "localserver/schedule.h"
#include "tables/activity_tables.h"

namespace localserver {

// The player's entry for this run's activity, to be changed. It is created when missing.
template <class Records>
auto& EntryOfRun(CallContext& call, const ActivityRun& run) {
  return (*call.player.Change<Records>().mutable_data())[run.row->Id];
}

// What most claims answer: the activity and the player's entry for it.
template <class Answer, class Entry>
std::string AnswerOfRun(const ActivityRun& run, const Entry& entry) {
  Answer answer;
  answer.set_act_id(run.row->Id);
  *answer.mutable_data() = entry;
  return ToJson(answer);
}

// How most claims name the activity, for MailInstead.
inline TextMap ActivityMember(const ActivityRun& run) { return {{"act_id", std::to_string(run.row->Id)}}; }

// For the `new_day` hook: drops the entries of activities whose new run has begun.
template <class Records>
void DropEndedRuns(CallContext& call, Const::TableDefine::FestivalActivityType kind) {
  for (const ActivityRun& run : NewRuns(call, kind))
    call.player.Change<Records>().mutable_data()->erase(run.row->Id);
}

}  // namespace localserver
