/*
 * Tells which of the server's activities run now and which level types they double. Read stores
 * the list and its order; Listed joins an entry to its table row, and Running filters by the
 * clock. OnPage, Open and GetOpenActivityType build on Running, so their answers hold for the
 * moment of the call.
 */
#include "data/activities/activities.h"

#include "activity.pb.h"
#include "data/player/red_dots.h"
#include "engine/core/text.h"
#include "protocol/flat_json.h"
#include "tables/activity_tables.h"
#include "tables/tower_tables.h"
#include "util/contains.h"
#include "util/time_help.h"

using Const::TableDefine::ActivityType;
using Const::TableDefine::FestivalActivityType;

void Activities::Read(const std::string& json) {
  const auto list = FromJson<proto::activity::ActivityInfoList>(json);
  order_.clear();
  // The parsed message holds a map without a dependable order, so the same JSON is read again as
  // text to get the ids as the server listed them.
  if (!list.infos().empty())
    for (auto& [id, window] : ReadTexts(ReadTexts(json).Get("infos"))) order_.push_back(engine::ParseOr0(id));
  ActivityInfoList.Store(list);
}

std::vector<OpenActivity> Activities::Running() const {
  const int64_t now = Utils::TimeHelp::CurTime();
  std::vector<OpenActivity> running;
  // The begin is included and the end is not: a window from 100 to 200 runs at 100 and 199 but not
  // at 200. An id that Listed cannot resolve has the window 0 to 0 and drops out here.
  for (const int32_t id : order_)
    if (const OpenActivity activity = Listed(id); activity.begin <= now && now < activity.end)
      running.push_back(activity);
  return running;
}

std::vector<OpenActivity> Activities::OnPage(ActivityType page) const {
  auto running = Running();
  std::erase_if(running, [&](auto& a) { return a.row->ActivityType != int32_t(page); });
  return running;
}

OpenActivity Activities::Open(FestivalActivityType kind) const {
  for (auto& activity : Running())
    if (activity.row->Type == int32_t(kind)) return activity;
  return {};
}

OpenActivities Activities::GetOpenActivityType(ActivityType page) const {
  OpenActivities open;
  for (auto& activity : OnPage(page)) open.emplace(FestivalActivityType(activity.row->Type), activity.row);
  return open;
}

OpenActivity Activities::Listed(int32_t id) const {
  const auto* info = Find(ActivityInfoList->infos(), id);
  const auto row = Utils::Table::Load<DRActivityList>(id);
  // Both the server's entry and the table row are needed; if either is missing, the result has id
  // 0 and a null row.
  return info && row ? OpenActivity{id, row, info->begintime(), info->endtime()} : OpenActivity{};
}

IntList Activities::GetDoubleChallengeWelfare() const {
  const OpenActivity activity = Open(FestivalActivityType::DoubleChallenge);
  if (!activity.row) return {};
  return DoubledLevelTypes(*activity.row, Utils::TimeHelp::CurTime() - activity.begin);
}

bool Activities::Doubles(int32_t levelType) const { return Contains(GetDoubleChallengeWelfare(), levelType); }

IntList DoubledLevelTypes(const DRActivityList& activity, int64_t elapsed) {
  for (const DRActivityChallenge* phase :
       Utils::Table::Group(&DRActivityChallenge::Group, activity.RelatId)) {
    // Phases follow one another, and elapsed is cut down to the time within the current one. With
    // phases of 100 and 50 seconds, 120 falls 20 seconds into the second, and 150 is past both and
    // gives an empty list.
    if (elapsed < phase->LastTime) return phase->LevelType;
    elapsed -= phase->LastTime;
  }
  return {};
}

void UpdateActivityRedDot(int32_t activityType) {
  switch (ActivityType(activityType)) {
    case ActivityType::Festivate:
      return UpdateRedHot(RedDotType::FestivalActivity);
    case ActivityType::Gacha:
      return UpdateRedHot(RedDotType::NewActivity);
    case ActivityType::PayGacha:
      return UpdateRedHot(RedDotType::PayGachaActivity);
    default:
      return UpdateRedHot(RedDotType::BlindBox);
  }
}
