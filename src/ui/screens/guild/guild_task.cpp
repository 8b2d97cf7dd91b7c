// The day's guild tasks below the chests that their points open, and the row that the boss's rewards share.
#include "data/guild/guild.h"
#include "data/guild/guild_market.h"
#include "data/guild/guild_tasks.h"
#include "data/main/main_screen.h"
#include "framework/tips.h"
#include "guild.pb.h"
#include "platform/channel_logic.h"
#include "tables/task_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/guild/guild_task_hall_chest.h"
#include "ui/widgets/task_list.h"
#include "util/text.h"

namespace {

const proto::guild::GuildTaskHallInfo& Hall() { return *Global<GuildTasks>().GuildTaskHallData; }

// Walks the table, not the server's list, so a task the server has no entry for still gets a row,
// with progress 0 and state 0. The server keys its entries by the id as text, hence the to_string.
std::vector<TaskLook> TaskRows() {
  std::vector<TaskLook> rows;
  for (const DRTask* row : GuildTaskRows()) {
    const auto* node = Find(Hall().tasks(), std::to_string(row->Id));
    rows.push_back({row->Id, Utils::Text::GetLanguageText(row->Desc, row->Target),
                    node ? double(node->value()) : 0, double(row->Target),
                    TaskLook::StateOf(node ? node->state() : 0), row->Award, row->Medals, row->Jump});
  }
  return rows;
}

// The guild's reputation and level follow every claim.
Task<bool> GuildTaskComplete(Task<bool> claim) {
  // `claim` is the claiming call itself, passed in unfinished, so tasks and chests share this
  // ending. The guild's record is fetched with Spawn, so the caller gets its answer without
  // waiting for it. A failed claim fetches nothing.
  const bool paid = co_await claim;
  if (paid) Spawn(Global<Guild>().RpcGuildInfo());
  co_return paid;
}

// Takes one task's id, as after a video, or GuildTasks::kAllFinished for the claim button of the
// list.
Task<bool> ClaimTasks(int32_t id) {
  return GuildTaskComplete(Global<GuildTasks>().RpcGuildTaskAllReceive(id));
}

constexpr std::pair<int32_t, const char*> kTaskScreens[] = {
    {proto::task::GuildAuctionCutCnt, "UIGuildAuction"},
    {proto::task::GuildContributeCnt, "UIGuildContribute"},
    {proto::task::GuildShopBuyCnt, "UIGuildShop"},
};

// Tasks that are done inside the guild open their screen; the others uncover the main screen.
void OnClickGo(TaskLook task) {
  using namespace Utils::UI;
  // The jump goes through the main screen, so without one the tap does nothing.
  if (!FindUI("UIMain")) return;
  Global<MainScreen>().UIMainSkip(task.jump);
  const int32_t kind = Utils::Table::Load<DRTask>(task.id)->MainType;
  if (kind == proto::task::GuildAuctionCutCnt && !Global<GuildMarket>().AuctionIsOpen())
    return OpenUITips("Tips_NotOpen", true);
  // Reached only when the jump can go ahead; a closed auction has returned above and leaves the
  // task list in place under its tip.
  DeleteUI("UIGuildTask");
  for (const auto& [counted, screen] : kTaskScreens) {
    if (counted != kind) continue;
    OpenUI(screen);
    return;
  }
  // No guild screen counts this kind of task, so the screens that cover the main one go too.
  DeleteUI("UIGuild");
  DeleteUI("UIShelter");
}

}  // namespace

// A task's row. With the button AD, an open task can be finished for a video.
class GuildTaskItem : public TaskRow {
 public:
  void UpdateViews() override {
    TaskRow::UpdateViews();
    // Wraps whatever text the base call left in the label, so the base must run first; a second
    // wrap of the same text would double the brackets.
    SetTextEx(progress, "(" + progress->text + ")");
    const bool open = data->look.state == ClaimState::Open;
    // Jump 0 means there is nowhere to go, so an open task loses its button. In other states the
    // base's choice stands.
    if (open && data->look.jump == 0) SetObjActive(button, false);
    // The count of videos belongs to the whole hall, so reaching the limit removes the button from
    // all open rows at once.
    SetObjActive(AD, open && Hall().ad_cnt() < kGuildTaskVideosPerDay);
  }
  Task<> OnClickAD() {
    const int32_t id = data->look.id;  // the cell may be reused meanwhile
    const bool earned = co_await ChannelLogic::PlayVedio("GuildTaskAD");
    // Claims this one task only, and nothing when the video brought no reward.
    if (earned) Spawn(ClaimTasks(id));
  }

  Ref<Object> AD;  // optional
  DESCRIBE_MORE(TaskRow, AD)
  ACTIONS_MORE(TaskRow, OnClickAD)
};
REGISTER(GuildTaskItem);

struct DataUIGuildTask {};
using ControllerUIGuildTask = EmptyController<DataUIGuildTask>;

class UIGuildTask : public UIDisplay<DataUIGuildTask> {
 public:
  void OnInitDisplay() override {
    tasks->Init({.rows = TaskRows,
                 .claim = [](int32_t) { return ClaimTasks(GuildTasks::kAllFinished); },
                 .go = {*this, OnClickGo}});
    // A change of the hall's record redraws the screen, so the claim and video handlers don't
    // refresh it themselves.
    Global<GuildTasks>().GuildTaskHallData.Changed.Add(this, &UIGuildTask::RefreshUI);
  }
  void OnRefreshView(const std::any&) override { RefreshUI(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> TaskFinishAmount, ADProgress;
  Ref<TaskList> tasks;
  Ref<Slider> ChestBar;
  std::vector<Ref<GuildTaskHallChest>> Chests;  // children of the bar
  DESCRIBE(TaskFinishAmount, ADProgress, tasks, ChestBar, Chests)

 private:
  void RefreshUI() {
    SetTextEx(TaskFinishAmount, std::to_string(Hall().chest_integral()));
    SetText(ADProgress, "Guild_task_ad_progress",
            Utils::String::Fraction(Hall().ad_cnt(), kGuildTaskVideosPerDay));
    RefreshChest();
    tasks->Refresh();
  }
  // Each chest stands where the bar reaches its target.
  void RefreshChest() {
    const std::vector<Milestone> ladder = Global<GuildTasks>().Chests();
    if (ladder.empty()) return;
    const Milestone& last = ladder.back();
    ChestBar->SetValue(Between(0, last.target, last.progress));
    // Stops at the shorter of the two lists: surplus widgets stay as they are, and surplus
    // milestones get no chest.
    for (size_t i = 0; i < std::min(Chests.size(), ladder.size()); ++i) {
      Chests[i]->RefreshData(ladder[i], {this, &UIGuildTask::OpenChests});
      const float share = Between(0, last.target, ladder[i].target);
      Chests[i]->object().SetLocalPosition({ChestBar->object().Size().x * (share - 0.5f), 0});
    }
  }
  // The id is ignored, since one request claims every chest that can be claimed.
  void OpenChests(int32_t) {
    Spawn(GuildTaskComplete(Global<GuildTasks>().RpcGuildTaskHallChestAllReceive()));
  }
};
SCREEN(UIGuildTask);
