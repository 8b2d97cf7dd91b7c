#pragma once
// Unused. A task on its way, of the daily kind or of the seven days.
#include "util/table.h"

struct DRSevenDays;
struct DRTask;

struct TaskModel {
  Row<DRTask> Table{};
  Row<DRSevenDays> SevenDaysTable{};
  int32_t Progress = 0;
  bool ReceiveStatue = false;

  void UpdateProgress(int32_t more) { Progress += more; }
  void UpdateStatue();  // its reward is taken: the next task follows, if there is one
};
