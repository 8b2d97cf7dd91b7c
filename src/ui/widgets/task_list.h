#pragma once
// A list of tasks or milestones, each with its text, progress, reward and one button: Claim, Go or Claimed.
// A screen only says where the rows come from and how one is claimed:
//
//   tasks->Init({.rows = [this] { return DayRows(); },
//                .claim = [](int32_t id) { return Global<SevenDayChallenge>().RpcReceiveSevenDays(id); }});
//   Global<SevenDayChallenge>().SevenDaysInfo.Changed.Add(tasks.Get(), &TaskList::Refresh);
#include "data/player/milestone.h"
#include "engine/ui/slider.h"
#include "framework/action.h"
#include "ui/framework/osa_list_adapter.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/widgets/reward_row.h"
#include "util/just_now.h"

struct DRRecruitSys;
struct DRSevenDays;
struct DRTask;
namespace proto::task {
class TaskNode;
}

struct TaskLook {
  int32_t id = 0;
  std::string text;  // already in the player's language
  double value = 0, goal = 0;
  ClaimState state = ClaimState::Open;
  IntMap award;
  int32_t medals = 0;
  int32_t jump = 0;           // where Go leads, see MainScreen::UIMainSkip; 0: no Go button
  std::string openCaption{};  // text key for the button while the task is open; empty: the usual one
  bool special = false;       // it bears a decoration
  bool expired = false;       // it can no longer be finished

  // The player's task with its table row. Daily and weekly tasks show only their medals.
  static TaskLook Of(const proto::task::TaskNode& node, const DRTask& row);
  static TaskLook Of(const proto::task::TaskNode& node, const DRRecruitSys& row);
  static TaskLook Of(const proto::task::TaskNode& node, const DRSevenDays& row);
  static TaskLook Of(const Milestone& milestone, std::string text);
  static ClaimState StateOf(int32_t nodeState);  // of a task node from the server
};

struct TaskRowModel {
  TaskLook look;
  Action<TaskLook> onPress;
};

// The base of the cells. The usual one is TaskPrefabItem; a list may name another template in its `cell`,
// which may leave any widget out.
class TaskRow : public OSAItem<TaskRowModel> {
 public:
  void UpdateViews() override;
  void OnClickTask() { data->onPress(data->look); }

  Ref<engine::Label> text, progress, medals, caption;
  Ref<engine::Slider> slider;
  Ref<RewardRow> rewards;
  Ref<Object> medalBadge, claimed;
  Ref<engine::Image> button;
  DESCRIBE(text, progress, medals, caption, slider, rewards, medalBadge, claimed, button)
  ACTIONS(OnClickTask)
};

class TaskList : public ComponentBase {
 public:
  struct Source {
    std::function<std::vector<TaskLook>()> rows;
    std::function<Task<bool>(int32_t id)> claim;
    Action<TaskLook> claimed;  // after a claim that worked: analytics, red dots
    Action<TaskLook> go;       // replaces the usual jump
    bool sorted = true;        // claimable first, claimed last; else the order of `rows`
  };
  void Init(Source source);
  void Refresh();

  Ref<OSAListAdapter> list;
  Ref<Object> empty;  // shown when there are no rows
  DESCRIBE(list, empty)

 private:
  Task<> Press(TaskLook task);
  Source source_;
  bool busy_ = false;
  JustNow claimed_;  // another row may have moved under the finger that goes on claiming
};
