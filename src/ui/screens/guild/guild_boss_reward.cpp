// The rewards for damage to the guild boss, in two tabs: the player's own damage and the guild's.
#include "data/guild/guild_raid.h"
#include "guild.pb.h"
#include "tables/guild_tables.h"
#include "ui/framework/screen.h"
#include "ui/widgets/task_list.h"
#include "util/text.h"

namespace {

// A reward that the server's record lacks shows no progress.
std::vector<TaskLook> GetBossTargetTasks(BossRewardType type) {
  const char* text = type == BossRewardType::Self ? "UIGuild_56" : "UIGuild_57";
  std::vector<TaskLook> rows;
  for (const DRGuildBossReward* row : Utils::Table::Group(&DRGuildBossReward::Type, int32_t(type))) {
    const auto* task = Find(Global<GuildRaid>().GuildBossData_New->task(), row->Id);
    // Progress and state fall back to 0 without a record, so a target of 1000 then reads as 0 of
    // 1000.
    rows.push_back({row->Id, Utils::Text::GetLanguageText(text, Utils::Game::GetNumberK(row->Target)),
                    task ? double(task->value()) : 0, double(row->Target),
                    TaskLook::StateOf(task ? task->state() : 0), row->Reward});
  }
  return rows;
}

Task<bool> ReceiveReward(int32_t id) { return Global<GuildRaid>().RpcGuildBossDamageReward(id); }

}  // namespace

struct DataUIGuildBossReward {};
using ControllerUIGuildBossReward = EmptyController<DataUIGuildBossReward>;

class UIGuildBossReward : public UIDisplay<DataUIGuildBossReward> {
 public:
  void OnInitDisplay() override {
    Global<GuildRaid>().GuildBossData_New.Changed.Add(this, &UIGuildBossReward::RefreshPage);
    // Opens on the player's own tab. ShowTab has to run before the first refresh, because it gives
    // the list its source of rows.
    OnClickSelf();
  }
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickSelf() { ShowTab(BossRewardType::Self); }
  void OnClickGuild() { ShowTab(BossRewardType::Guild); }

  Ref<TaskList> tasks;
  Ref<Object> BossDmgRed;  // on the guild's tab
  DESCRIBE(tasks, BossDmgRed)
  ACTIONS(OnClickSelf, OnClickGuild)

 private:
  void ShowTab(BossRewardType type) {
    // The type is captured by value because the list calls the function again on later refreshes,
    // after ShowTab has returned. A change of the record therefore redraws the tab that is open.
    tasks->Init({.rows = [type] { return GetBossTargetTasks(type); }, .claim = ReceiveReward});
    RefreshPage();
  }
  void RefreshPage() {
    tasks->Refresh();
    // Set whichever tab is open, so that a reward waiting on the guild's tab is also noticed from
    // the player's own.
    BossDmgRed->SetActive(Global<GuildRaid>().HasClaimableReward(BossRewardType::Guild));
  }
};
SCREEN(UIGuildBossReward);
