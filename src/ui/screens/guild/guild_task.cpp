// The day's guild tasks below the chests that their points open.
#include "data/guild/guild_market.h"
#include "data/guild/guild_tasks.h"
#include "data/main/main_screen.h"
#include "framework/table_enumerations.h"
#include "guild.pb.h"
#include "platform/channel_logic.h"
#include "tables/task_tables.h"
#include "ui/screens/common/tips.h"
#include "ui/screens/guild/guild_widgets.h"
#include "ui/widgets/milestone_bar.h"
#include "ui/widgets/task_list.h"
#include "util/text.h"

namespace {

std::vector<TaskLook> TaskRows() {
  std::vector<TaskLook> rows;
  for (const DRTask* row :
       Utils::Table::Group(&DRTask::Type, int32_t(Const::TableDefine::TaskType::GuildTask))) {
    const auto* node = Find(Global<GuildTasks>().GuildTaskHallData->tasks(), std::to_string(row->Id));
    rows.push_back({row->Id, Utils::Text::GetLanguageText(row->Desc, row->Target),
                    node ? double(node->value()) : 0, double(row->Target),
                    TaskLook::StateOf(node ? node->state() : 0), row->Award, row->Medals, row->Jump});
  }
  return rows;
}

constexpr std::pair<proto::task::TaskMainType, const char*> kTaskScreens[] = {
    {proto::task::GuildAuctionCutCnt, "UIGuildAuction"},
    {proto::task::GuildContributeCnt, "UIGuildContribute"},
    {proto::task::GuildShopBuyCnt, "UIGuildShop"},
};

// Tasks that are done inside the guild open their screen; the others lead to the main screen.
void GoTo(TaskLook task) {
  const int32_t kind = Utils::Table::Load<DRTask>(task.id)->MainType;
  if (kind == proto::task::GuildAuctionCutCnt && !Global<GuildMarket>().AuctionIsOpen())
    return Utils::UI::OpenUITips("Tips_NotOpen", true);
  for (const auto& [counted, screen] : kTaskScreens) {
    if (counted != kind) continue;
    Utils::UI::OpenUI(screen);
    return Utils::UI::DeleteUI("UIGuildTask");
  }
  Utils::UI::CloseAll("UIMain");
  Global<MainScreen>().UIMainSkip(task.jump);
}

}  // namespace

// A task's row with the button that finishes it for a video.
class GuildTaskItem : public TaskRow {
 public:
  void UpdateViews() override {
    TaskRow::UpdateViews();
    AD->SetActive(data->look.state == ClaimState::Open &&
                  Global<GuildTasks>().GuildTaskHallData->ad_cnt() < kGuildTaskVideosPerDay);
  }
  Task<> OnClickAD() {
    const int32_t id = data->look.id;
    auto watching = ChannelLogic::PlayVedio("GuildTaskAD");
    const bool earned = co_await watching;
    if (earned) Spawn(Global<GuildTasks>().RpcGuildTaskAllReceive(id));
  }

  Ref<Object> AD;
  DESCRIBE_MORE(TaskRow, AD)
  ACTIONS_MORE(TaskRow, OnClickAD)
};
REGISTER(GuildTaskItem);

struct DataUIGuildTask {};
using ControllerUIGuildTask = EmptyController<DataUIGuildTask>;

class UIGuildTask : public UIDisplay<DataUIGuildTask> {
 public:
  void OnInitDisplay() override {
    tasks->Init(
        {.rows = TaskRows,
         .claim =
             [](int32_t) { return Global<GuildTasks>().RpcGuildTaskAllReceive(GuildTasks::kAllFinished); },
         .claimed = {*this, [](TaskLook) { Spawn(Global<Guild>().RpcGuildInfo()); }},
         .go = {*this, GoTo}});
    Global<GuildTasks>().GuildTaskHallData.Changed.Add(this, &UIGuildTask::RefreshUI);
    RefreshUI();
  }

  Ref<TaskList> tasks;
  Ref<MilestoneBar> ChestBar;
  DESCRIBE(tasks, ChestBar)

 private:
  void RefreshUI() {
    tasks->Refresh();
    ChestBar->Show(Global<GuildTasks>().Chests(),
                   {*this, [](int32_t) { Spawn(Global<GuildTasks>().RpcGuildTaskHallChestAllReceive()); }});
  }
};
SCREEN(UIGuildTask);
