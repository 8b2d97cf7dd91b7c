#pragma once
// Tasks count inside the server: whoever handles a call reports here what the player has done. Every
// Group with a `count` hook hears it. Spend and Grant report gold, diamonds, energy and the player's level.
#include "localserver/call_context.h"

namespace proto::task {
enum TaskMainType : int;
class TaskNode;
}  // namespace proto::task
struct DRTask;

namespace localserver {

// Something was done so many times more; or a number, such as a sum of levels, now stands at `value`.
void CountTasks(CallContext& call, proto::task::TaskMainType what, int64_t more);
void RaiseTasks(CallContext& call, proto::task::TaskMainType what, int64_t value);

// For task lists.
int64_t TaskTotal(CallContext& call, int32_t what);  // since the player's first day
proto::task::TaskNode MakeTaskNode(int32_t id, int64_t value, int64_t require);  // finished or in progress
proto::task::TaskNode NodeByTotal(CallContext& call, const DRTask& task);  // with TaskTotal as its value
std::vector<const DRTask*> FirstOfChains(int32_t type);                    // tasks that no other leads to
// Whose nodes a stored list must make anew by today's rows: chains that are new, what now follows a claimed
// last task or stands in a removed one's place, and tasks that now require no more than has been done.
std::vector<const DRTask*> MissingTasks(
    CallContext& call, int32_t type,
    const std::function<const proto::task::TaskNode*(const DRTask&)>& nodeOf);
void NoteClaim(CallContext& call, const DRTask& task);     // for lists that keep no node of a claimed task
std::vector<const DRTask*> InOrderOfChains(int32_t type);  // each task after the one that leads to it
void RequireFinished(const proto::task::TaskNode* node);   // before a claim

}  // namespace localserver
