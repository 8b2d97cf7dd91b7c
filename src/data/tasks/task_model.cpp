/*
 * After a claim the model becomes the next task, with progress and flag reset; the last one keeps
 * its flag.
 */
#include "data/tasks/task_model.h"

#include "tables/task_tables.h"

void TaskModel::UpdateStatue() {
  ReceiveStatue = true;
  if (Table && Table->Next >= 1) *this = {.Table = Utils::Table::Load<DRTask>(Table->Next)};
}
