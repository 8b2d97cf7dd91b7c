// The current task of the main line: its card on the Battle tab, and the pop-up with its reward.
#include "data/main/main_line.h"
#include "data/main/main_screen.h"
#include "data/tasks/tasks.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "ui/framework/screen.h"
#include "ui/widgets/reward_row.h"
#include "util/text.h"

class MainLineInfo : public ComponentBase {
 public:
  void OnClickMainLineBtn();

  Ref<Label> desc, progress;
  Ref<Object> done;
  DESCRIBE(desc, progress, done)
  ACTIONS(OnClickMainLineBtn)

 private:
  void CpnAwake() override;
  void InitInfo();
};
REGISTER(MainLineInfo);

struct DataUIMainLineTask {};
using ControllerUIMainLineTask = EmptyController<DataUIMainLineTask>;

class UIMainLineTask : public UIDisplay<DataUIMainLineTask> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnReceiveBtn();

  Ref<RewardRow> itemlist;
  Ref<Label> taskName, taskDesc, btnTxt;
  DESCRIBE(itemlist, taskName, taskDesc, btnTxt)
  ACTIONS(OnReceiveBtn)

 private:
  void InitInfo();
};
SCREEN(UIMainLineTask);

namespace {

using namespace proto::task;

const TaskNode& Node() { return Global<Tasks>().MainlineTaskInfo->node(); }

std::string ProgressText(const DRTask& task) {
  if (Node().state() == TaskFinished)
    return Utils::String::GetColorString(Utils::Text::GetLanguageText("GoldPigTips_Full"), "#A5FE07");
  const bool running = Node().state() == TaskProgress;
  const std::string reached = std::to_string(running ? Node().value() : task.Require);
  return Utils::String::GetColorString(reached, running ? "#FF0000" : "#ffffff") + "/" +
         std::to_string(task.Require);
}

}  // namespace

void MainLineInfo::CpnAwake() {
  Global<Tasks>().MainlineTaskInfo.Changed.Add(Owner(*this), [this](auto&) { InitInfo(); });
  InitInfo();
}

void MainLineInfo::InitInfo() {
  const auto task = CurrentMainLineTask();
  const bool shown = task && Node().state() != TaskReceived;
  object().SetActive(shown);
  if (!shown) return;
  SetText(desc, task->GroupName, task->Require);
  SetTextEx(progress, ProgressText(*task));
  SetObjActive(done, Node().state() == TaskFinished);
}

void MainLineInfo::OnClickMainLineBtn() {
  if (Node().state() == TaskFinished)
    Spawn(Utils::Game::ReceiveMainLineTaskReward(CurrentMainLineTask()));
  else
    Utils::UI::OpenUI("UIMainLineTask");
}

void UIMainLineTask::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("8-9");
  Global<Tasks>().MainlineTaskInfo.Changed.Add(this, &UIMainLineTask::InitInfo);
  InitInfo();
}

void UIMainLineTask::InitInfo() {
  const auto task = CurrentMainLineTask();
  if (!task) return;
  SetText(taskName, task->GroupName, task->Require);
  SetText(taskDesc, task->Desc, task->Require);
  SetText(btnTxt, Node().state() == TaskFinished ? "Btn_Task_Take" : "Btn_Task_Go");
  itemlist->Show(task->Award);
}

Task<> UIMainLineTask::OnReceiveBtn() {
  const auto task = CurrentMainLineTask();
  if (Node().state() == TaskReceived) co_return Utils::UI::OpenUITips("Btn_Task_Taken", true);
  if (task && Node().state() == TaskFinished) {
    const bool claimed = co_await Utils::Game::ReceiveMainLineTaskReward(task);
    if (!claimed) co_return;
  } else if (task) {
    Global<MainScreen>().UIMainSkip(task->Jump);
  }
  CloseSelf();
}
