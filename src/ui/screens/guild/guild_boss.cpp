// The day's guild boss: fights, boosts, the damage dealt and the rewards for it.
#include "data/guild/guild_raid.h"
#include "data/levels/level_entry.h"
#include "guild.pb.h"
#include "platform/analytics.h"
#include "tables/guild_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/common/tips.h"
#include "ui/screens/guild/guild_widgets.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/task_list.h"
#include "util/text.h"

using Utils::Text::GetLanguageText;

namespace {

std::vector<TaskLook> RewardRows() {
  std::vector<TaskLook> rows;
  for (const auto& row : Utils::Table::LoadAll<DRGuildBossReward>()) {
    const auto* task = Find(Global<GuildRaid>().GuildBossData_New->task(), row.Id);
    const char* text = BossRewardType(row.Type) == BossRewardType::Self ? "UIGuild_56" : "UIGuild_57";
    rows.push_back({row.Id, GetLanguageText(text, Utils::Game::GetNumberK(row.Target)),
                    task ? double(task->value()) : 0, double(row.Target),
                    TaskLook::StateOf(task ? task->state() : 0), row.Reward});
  }
  return rows;
}

bool HasFightLeft() {
  const bool left = Global<GuildRaid>().FightsLeft() > 0;
  if (!left) Utils::UI::OpenUITips("Tips_CountNotEnough", true);
  return left;
}

}  // namespace

struct DataUIGuildBoss {};
using ControllerUIGuildBoss = EmptyController<DataUIGuildBoss>;

class UIGuildBoss : public UIDisplay<DataUIGuildBoss> {
 public:
  void OnInitDisplay() override {
    ChannelLogic::SendShuShuPageEvent("12-10");
    tasks->Init({.rows = RewardRows,
                 .claim = [](int32_t id) { return Global<GuildRaid>().RpcGuildBossDamageReward(id); }});
    Global<GuildRaid>().GuildBossData_New.Changed.Add(this, &UIGuildBoss::UpdateData);
    UpdateData();
  }
  void OnClickFight() {
    if (HasFightLeft()) Spawn(Utils::Game::RequestEnterGuildFight());
  }
  void OnClickSweep() {
    if (HasFightLeft()) Spawn(Global<GuildRaid>().RpcGuildBossSweep());
  }
  void OnClickBossAddition() { Spawn(Global<GuildRaid>().RpcGuildBossAddition()); }

  Ref<ModelHolder> BossRoot;
  Ref<TaskList> tasks;
  Ref<CountdownCommon> timeEndLabel;
  Ref<Label> damageLabel, fightCountLabel, addition, effects;
  Ref<Object> additionButton, sweep_button;
  DESCRIBE(BossRoot, tasks, timeEndLabel, damageLabel, fightCountLabel, addition, effects, additionButton,
           sweep_button)
  ACTIONS(OnClickFight, OnClickSweep, OnClickBossAddition)

 private:
  void UpdateData() {
    const auto& raid = Global<GuildRaid>();
    const auto boss = raid.Boss();
    if (!boss) return;
    const auto& info = *raid.GuildBossData_New;
    Spawn(BossRoot->Show(boss->Spine));
    timeEndLabel->SetCountDown(info.end_time());
    SetText(fightCountLabel, "UIGuild_52", raid.FightsLeft(), boss->ChallengeTimes);
    SetText(addition, "UIGuild_60",
            int32_t(std::lround(100 * GuildBossBonus(*boss, info.add_data(), Utils::TimeHelp::CurTime()))));
    SetTextEx(damageLabel, GetLanguageText("Guild_OwnDamage") + " " +
                               Utils::Game::GetNumberK(info.total_dmg()) + "     " +
                               GetLanguageText("Guild_GuildDamage") + " " +
                               Utils::Game::GetNumberK(info.guild_total_dmg()));
    std::string lines;
    for (const int32_t id : info.buffs())
      if (const auto effect = Utils::Table::Load<DRGuildBossEffect>(id))
        lines += GetLanguageText(effect->Desc) + "\n";
    SetTextEx(effects, lines);
    additionButton->SetActive(!info.add_data().is_add());
    sweep_button->SetActive(info.total_dmg() > 0);
    tasks->Refresh();
  }
};
SCREEN(UIGuildBoss);
