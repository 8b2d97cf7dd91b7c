#pragma once
// Tasks count inside the server: whoever handles a call reports here what the player has done. Every
// Group with a `count` hook hears it. Spend and Grant report gold, diamonds, energy and the player's level.
#include "localserver/call_context.h"

namespace proto::task {
enum TaskMainType : int;
}

namespace localserver {

// Something was done so many times more; or a number, such as a sum of levels, now stands at `value`.
void CountTasks(CallContext& call, proto::task::TaskMainType what, int64_t more);
void RaiseTasks(CallContext& call, proto::task::TaskMainType what, int64_t value);

}  // namespace localserver
