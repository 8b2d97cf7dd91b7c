// The page of an activity's tasks. Its panel lists and claims them.
#include "ui/screens/activities/festival_activity_base.h"
#include "ui/screens/heroes/secret_key_task.h"

class ActivityTaskInfo : public FestivalActivityBase {
 public:
  void Show() override;

  Ref<SecretKeyTask> taskInfo;
  DESCRIBE_MORE(FestivalActivityBase, taskInfo)
};
REGISTER(ActivityTaskInfo);

void ActivityTaskInfo::Show() {
  FestivalActivityBase::Show();
  taskInfo->SetActivityTable(activityTable);
}
