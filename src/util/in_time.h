#pragma once
// Waiting for what may never come.
#include "engine/async/task.h"
#include "engine/core/app.h"

namespace Utils {

// The task's result, or a default value after so many real seconds. The task goes on.
template <class T>
engine::Task<T> InTime(engine::Task<T> task, double seconds) {
  const double latest = engine::Now().real + seconds;
  while (!task.Done() && engine::Now().real < latest) co_await engine::NextStep();
  co_return task.Done() ? task.Get() : T();
}

}  // namespace Utils
