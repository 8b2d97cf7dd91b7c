#include "data/activities/activities.h"

#include "activity.pb.h"
#include "tables/activity_tables.h"
#include "util/time_help.h"

std::vector<OpenActivity> Activities::Running() const {
  const int64_t now = Utils::TimeHelp::CurTime();
  std::vector<OpenActivity> running;
  const auto list = ActivityInfoList.Get();
  for (auto& [id, info] : InOrder(list->infos())) {
    const auto row = Utils::Table::Load<DRActivityList>(id);
    if (row && info.begintime() <= now && now < info.endtime())
      running.push_back({id, row, info.begintime(), info.endtime()});
  }
  return running;
}

std::vector<OpenActivity> Activities::OnPage(Const::TableDefine::ActivityType page) const {
  auto running = Running();
  std::erase_if(running, [&](auto& a) { return a.row->ActivityType != int32_t(page); });
  return running;
}

OpenActivity Activities::Open(Const::TableDefine::FestivalActivityType kind) const {
  for (auto& activity : Running())
    if (activity.row->Type == int32_t(kind)) return activity;
  return {};
}
