// Red dots of the task screen, the daily sign-in and the target tasks.
#include "data/player/red_dots.h"
#include "data/tasks/sign_ins.h"
#include "data/tasks/target_tasks.h"
#include "data/tasks/tasks.h"

namespace {

using Const::TableDefine::Function;
using Kind = Tasks::Kind;

// For one kind of task, or for all.
bool IsTaskRedDot(int32_t kind) {
  const auto& tasks = Global<Tasks>();
  if (kind > 0) return tasks.IsReceiveTask(Kind(kind));
  return tasks.IsReceiveTask(Kind::DailyTask) || tasks.IsReceiveTask(Kind::WeeklyTask) ||
         tasks.IsReceiveTask(Kind::Achievement);
}

// For one sub-tab, one page, or all.
bool TargetTaskRedDot(int32_t type) {
  if (type >= kTagGroupsPerPage)
    return Global<TargetPages>().IsVisableTargetTask(type / kTagGroupsPerPage, type % kTagGroupsPerPage);
  return std::ranges::any_of(kTargetPages, [&](const TargetPage& page) {
    return (type < 1 || type == page.type) && Global<TargetPages>().IsVisableTargetTask(page.type);
  });
}

}  // namespace

RED_DOT_RULES({RedDotType::Task, IsTaskRedDot}, {RedDotType::TargetTask, TargetTaskRedDot},
              {RedDotType::SignIn, [](int32_t) { return Global<SignIns>().IsSignIn(); },
               Function::DailySignIn});
