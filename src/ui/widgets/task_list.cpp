/*
 * Turns the rows of a Source into cells and handles their one button. Refresh asks the source for
 * fresh looks, sorts them if wanted and gives each row Press as its action. Press then answers by
 * state: a tip for a claimed row, a jump for an open one, a claim for a finished one. A successful
 * claim refreshes the list before the source is told.
 */
#include "ui/widgets/task_list.h"

#include "data/main/main_screen.h"
#include "data/player/rewards.h"
#include "engine/core/text.h"
#include "framework/loading/material_cache.h"
#include "framework/tips.h"
#include "task.pb.h"
#include "ui/framework/screen.h"
#include "util/busy_scope.h"
#include "util/collections.h"
#include "util/text.h"

REGISTER(TaskRow);
REGISTER(TaskList);

namespace {

constexpr float kLeastVisibleProgress = 0.04f;

// Money has cents; large counts are shortened.
std::string NumberText(double number) {
  return number == std::floor(number) ? Utils::Game::GetNumberK(int64_t(number)) : engine::ToText(number, 2);
}

}  // namespace

TaskLook TaskLook::Of(const Milestone& milestone, std::string text) {
  return {milestone.id,     std::move(text),   milestone.progress,
          milestone.target, milestone.State(), milestone.rewards};
}

ClaimState TaskLook::StateOf(int32_t nodeState) {
  if (nodeState == proto::task::TaskFinished) return ClaimState::Claimable;
  return nodeState == proto::task::TaskReceived ? ClaimState::Claimed : ClaimState::Open;
}

void TaskRow::UpdateViews() {
  const TaskLook& task = data->look;
  const bool open = task.state == ClaimState::Open, taken = task.state == ClaimState::Claimed;
  // Progress past the goal is capped, and a finished task shows its full goal whatever value came
  // with it: an open 7 of 5 reads 5/5.
  const double value = open ? std::min(task.value, task.goal) : task.goal;
  SetTextEx(text, task.text);
  SetTextEx(progress, NumberText(value) + "/" + NumberText(task.goal));
  const float share = Between(0, float(task.goal), float(value));
  // One of 100 would be a share of 0.01, too thin to see, so it is drawn as 0.04; no progress
  // stays an empty bar.
  if (slider) slider->SetValue(share > 0 ? std::max(share, kLeastVisibleProgress) : 0);
  if (rewards) rewards->Show(task.award, taken);
  SetObjActive(rewards, !task.award.empty());
  SetObjActive(medalBadge, task.medals > 0);
  SetTextEx(medals, std::to_string(task.medals));

  SetObjActive(claimed, taken);
  SetObjActive(button, !taken);
  if (!button) return;
  SetPicture(*button, SharedPictures().CommonButton, open ? kOtherButton : kMainButton);
  button->grey = open && (task.jump == 0 || task.expired);
  SetText(caption, open && task.jump != 0 ? "Btn_Task_Go" : "Btn_Task_Take");
  // Comes after the usual caption so that a caption of the task's own can replace it.
  if (open) SetText(caption, task.openCaption);
}

void TaskList::Init(Source source) {
  source_ = std::move(source);
  Refresh();
  list->ScrollTo(0);
}

void TaskList::Refresh() {
  if (!source_.rows) return;
  std::vector<TaskLook> tasks = source_.rows();
  // A stable sort keeps the source's order among rows of the same state.
  if (source_.sorted) Utils::Collections::StableSort(tasks, &TaskLook::state);
  std::vector<TaskRowModel> models;
  for (TaskLook& task : tasks) models.push_back({std::move(task), {this, &TaskList::Press}});
  SetObjActive(empty, models.empty());
  list->SetItems(std::move(models));
}

// The task is taken by value because Refresh replaces the list's models while this coroutine still
// needs it.
Task<> TaskList::Press(TaskLook task) {
  if (task.state == ClaimState::Claimed) co_return Utils::UI::OpenUITips("Btn_Task_Taken", true);
  if (task.state == ClaimState::Open) {
    if (claimed_ || Global<Rewards>().JustClosed()) co_return claimed_.Mark();  // he may tap on and on
    if (!Global<MainScreen>().CanSkip(task.jump)) co_return;
    // Asked before the check for a missing jump, so a source with its own `go` also gets tasks
    // whose jump is 0.
    if (source_.go) co_return source_.go(task);
    if (task.jump == 0) co_return Utils::UI::OpenUITips("Btn_Task_Incomplete", true);
    Utils::UI::CloseAll("UIMain");
    Global<MainScreen>().UIMainSkip(task.jump);
    co_return;
  }
  // A second tap while a claim awaits its answer sends no further request.
  if (busy_) co_return;
  const BusyScope busy(busy_);
  const bool paid = co_await source_.claim(task.id);
  if (!paid) co_return;
  // Marked before Refresh, since that may put an open row where the claimed one was.
  claimed_.Mark();
  Refresh();
  source_.claimed(task);
}
