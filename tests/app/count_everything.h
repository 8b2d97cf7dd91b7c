#pragma once
#include "localserver/tasks.h"
#include "task.pb.h"

// Reports everything that tasks count, far beyond their goals: run.Change(CountEverything).
inline void CountEverything(localserver::CallContext& call) {
  const auto* kinds = proto::task::TaskMainType_descriptor();
  for (int i = 0; i < kinds->value_count(); ++i)
    localserver::CountTasks(call, proto::task::TaskMainType(kinds->value(i)->number()), 1'000'000);
}
