// The usual cell of a task list, and how the rows of the three task tables look in it.
#include "activity.pb.h"
#include "data/tasks/seven_day_challenge.h"
#include "tables/player_tables.h"
#include "tables/seven_day_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "ui/framework/screen.h"
#include "ui/widgets/task_list.h"
#include "util/quality.h"
#include "util/text.h"
#include "util/time_help.h"

// Extends the base row with a background, a veil and a decoration, which are set after the base
// has filled the shared widgets.
class TaskPrefabItem : public TaskRow {
 public:
  void UpdateViews() override;

  Ref<Image> bgImg;
  std::vector<Sprite> bgSprite;  // in progress; reached or claimed
  Ref<Object> maskObj;           // veils a claimed row
  Ref<Object> specialImg;
  DESCRIBE_MORE(TaskRow, bgImg, bgSprite, maskObj, specialImg)
};
CELL(TaskRowModel, TaskPrefabItem);

void TaskPrefabItem::UpdateViews() {
  TaskRow::UpdateViews();
  const TaskLook& task = data->look;
  if (bgImg) SetPicture(*bgImg, bgSprite, task.state == ClaimState::Open ? 0 : 1);
  SetObjActive(maskObj, task.state == ClaimState::Claimed);
  SetObjActive(specialImg, task.special);
}

namespace {

using proto::task::TaskNode;

// Progress towards a quality shows as 0/1 or 1/1: its number would read as a count of pieces.
template <class TableRow>
TaskLook CommonLook(const TaskNode& node, const TableRow& row, int32_t counted, int32_t jump) {
  // The two quality conditions are shown as reached or not. With a Require of 4, a value of 3
  // gives 0/1 and a value of 4 gives 1/1, and the text names the quality instead of printing
  // Target as a number.
  const bool quality =
      counted == proto::task::UseEquipMaxQuality || counted == proto::task::UseAllEquipMaxQuality;
  const std::string target =
      quality ? Utils::GetQualityName(row.Target, 0, Utils::kQualityName) : std::to_string(row.Target);
  // Target only fills the text, while Require is what progress is measured against. The caption
  // concerns open tasks alone: the row ignores it once the task is finished.
  return {.id = row.Id,
          .text = Utils::Text::GetLanguageText(row.Desc, target),
          .value = quality ? double(node.value() >= row.Require) : double(node.value()),
          .goal = quality ? 1 : double(row.Require),
          .state = TaskLook::StateOf(node.state()),
          .award = row.Award,
          .jump = jump,
          .openCaption = jump == 0 ? "Btn_Task_Incomplete" : "Btn_Task_Go"};
}

}  // namespace

TaskLook TaskLook::Of(const TaskNode& node, const DRTask& row) {
  TaskLook look = CommonLook(node, row, row.MainType, row.Jump);
  look.medals = row.Medals;
  return look;
}

// These tasks have no jump, so while open their button is grey and says that the task is
// incomplete.
TaskLook TaskLook::Of(const TaskNode& node, const DRRecruitSys& row) {
  // An unknown state is only logged; StateOf then treats it as open, so the row still shows but
  // cannot be claimed.
  if (!proto::task::TaskState_IsValid(node.state())) LogError("未知状态" + std::to_string(node.state()));
  TaskLook look = CommonLook(node, row, row.MainType, 0);
  look.special = row.IsDecor;
  return look;
}

TaskLook TaskLook::Of(const TaskNode& node, const DRSevenDays& row) {
  TaskLook look = CommonLook(node, row, row.TaskType, row.Jump);
  look.medals = row.Medal;
  // From the end time on, the button of an open task turns grey even if it has a jump. The end is
  // derived from the begin time in the player's challenge data, so that must be loaded first.
  look.expired =
      Utils::TimeHelp::CurTime() >= SevenDaysTaskEnd(Global<SevenDayChallenge>().SevenDaysInfo->begin_time());
  return look;
}
