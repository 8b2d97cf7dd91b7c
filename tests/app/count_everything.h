#pragma once
#include "localserver/tasks.h"
#include "task.pb.h"

// Reports everything that tasks count.
inline void CountEach(localserver::CallContext& call, int64_t more) {
  const auto* kinds = proto::task::TaskMainType_descriptor();
  for (int i = 0; i < kinds->value_count(); ++i)
    localserver::CountTasks(call, proto::task::TaskMainType(kinds->value(i)->number()), more);
}

// The same far beyond the goals: run.Change(CountEverything).
inline void CountEverything(localserver::CallContext& call) { CountEach(call, 1'000'000); }
