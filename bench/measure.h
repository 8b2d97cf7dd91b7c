#pragma once
// What the benchmarks share: a clock that other processes do not disturb, and the limits' switch.
#include <cstdlib>
#include <ctime>

// Processor time of this thread.
template <class F>
double Milliseconds(F work) {
  const auto now = [] {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
  };
  const double start = now();
  work();
  return now() - start;
}

// COUNTS_ONLY=1 leaves the limits that hold on every machine: allocations, draw calls, memory.
inline bool TimesCount() { return !std::getenv("COUNTS_ONLY"); }
