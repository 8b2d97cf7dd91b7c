#pragma once
// A panel with one group of the common tasks: those that earn keys for seals, or those of a festival.
#include "framework/objects/component_base.h"
#include "ui/widgets/task_list.h"
#include "util/table.h"

struct DRActivityList;

class SecretKeyTask : public GameComponent {
 public:
  void Show() override;
  void SetActivityTable(Row<DRActivityList> table);  // its group in place of the key tasks; shows the panel

  Ref<TaskList> itemlist;
  DESCRIBE(itemlist)

 private:
  void CpnAwake() override;
  std::vector<TaskLook> Rows() const;
  void OnClaimed(TaskLook task);

  Row<DRActivityList> activityTable;
};
