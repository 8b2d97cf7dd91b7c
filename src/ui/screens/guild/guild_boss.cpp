// The day's guild boss: its effects, the fights left, the members' boosts and the damage dealt so far.
#include "data/guild/guild_raid.h"
#include "data/levels/level_entry.h"
#include "engine/core/text.h"
#include "framework/tips.h"
#include "guild.pb.h"
#include "platform/analytics.h"
#include "tables/enemy_tables.h"
#include "tables/guild_tables.h"
#include "ui/framework/screen.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/screens/battle/cards/enemy_buff_item.h"
#include "ui/screens/common/common_info.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/reward_row.h"
#include "util/text.h"
#include "util/time_help.h"

using Utils::Game::GetNumberK;
using Utils::Table::Load;
using Utils::TimeHelp::UpdateCountdown;

namespace {

const proto::guild::GuildBossDetailInfo& BossData() { return *Global<GuildRaid>().GuildBossData_New; }

// Also shows the tip when none is left, so it belongs in answers to a tap and not in code that
// merely redraws.
bool HasFightLeft() {
  const bool left = Global<GuildRaid>().FightsLeft() > 0;
  if (!left) Utils::UI::OpenUITips("Tips_CountNotEnough", true);
  return left;
}

}  // namespace

struct DataUIGuildBoss {};
using ControllerUIGuildBoss = EmptyController<DataUIGuildBoss>;

// UpdateData redraws the screen when the held record changes, and UpdateTimes alone runs each
// second for what depends on the clock. Both can run before the boss is known, so they check for
// that first.
class UIGuildBoss : public UIDisplay<DataUIGuildBoss> {
 public:
  void OnInitDisplay() override {
    ChannelLogic::SendShuShuPageEvent("12-10");
    Global<GuildRaid>().GuildBossData_New.Changed.Add(this, &UIGuildBoss::UpdateData);
    // The subscription reports later changes, so the record already held has to be drawn here.
    UpdateData();
  }
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickFight() {
    // An unused run is asked for first: it lets the player in with no fight left, and the tip is
    // then skipped. A sweep has no such exception.
    if (Global<GuildRaid>().HasUnusedRun() || HasFightLeft()) Spawn(Utils::Game::RequestEnterGuildFight());
  }
  void OnClickSweep() {
    if (HasFightLeft()) Spawn(Global<GuildRaid>().RpcGuildBossSweep());
  }
  void OnClickBossAddition() { Spawn(Global<GuildRaid>().RpcGuildBossAddition()); }
  void OnClickBossTips();
  void OnClickBossTask() { Utils::UI::OpenUI("UIGuildBossReward"); }
  void OnClickOpenHelp() { helpPage->SetActive(true); }
  void OnClickHideHelp() { helpPage->SetActive(false); }

  Ref<ModelHolder> BossRoot;
  Ref<RewardRow> RewardRoot;
  std::vector<Ref<EnemyBuffItem>> Buffs;
  Ref<Label> bossNameLabel, timeEndLabel, fightCountLabel, selfDmgLabel, guildDmgLabel;
  Ref<Label> addition, additionCount, timeAddDurationLabel;  // the members' boosts
  Ref<Object> helpPage, BuffNode, TaskRewardRed, additionButton, addedMark;
  Ref<UILogicButton> fightButton, sweep_button;
  DESCRIBE(BossRoot, RewardRoot, Buffs, bossNameLabel, timeEndLabel, fightCountLabel, selfDmgLabel,
           guildDmgLabel, addition, additionCount, timeAddDurationLabel, helpPage, BuffNode, TaskRewardRed,
           additionButton, addedMark, fightButton, sweep_button)
  ACTIONS(OnClickFight, OnClickSweep, OnClickBossAddition, OnClickBossTips, OnClickBossTask, OnClickOpenHelp,
          OnClickHideHelp)

 private:
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override { UpdateTimes(); }

  void UpdateData();
  void ShowBoss();
  void RefrshBuffs();
  void UpdateTimes();

  Row<DRGuildBossData> boss_table;  // null until the record has come
};
SCREEN(UIGuildBoss);

void UIGuildBoss::UpdateData() {
  const auto& raid = Global<GuildRaid>();
  // Until the boss is known nothing is drawn and boss_table stays null, which UpdateTimes and
  // OnClickBossTips test before they use it.
  if (!raid.Boss()) return;
  // Stores the new row and compares it with the old one in a single step. The model, name and
  // rewards are set up again only for another boss; since boss_table starts as null, the first
  // boss counts as another.
  if (std::exchange(boss_table, raid.Boss()).Get() != raid.Boss().Get()) ShowBoss();
  const auto& info = BossData();
  SetText(fightCountLabel, "UIGuild_52", raid.FightsLeft(), boss_table->ChallengeTimes);
  SetTextEx(selfDmgLabel, GetNumberK(info.total_dmg()));
  SetTextEx(guildDmgLabel, GetNumberK(info.guild_total_dmg()));
  SetTextEx(additionCount, Utils::String::Fraction(info.add_data().cnt(), boss_table->MaxTimes));
  additionButton->SetActive(!info.add_data().is_add());
  addedMark->SetActive(info.add_data().is_add());
  // The sweep is hidden until a battle has been counted. From then on it stays visible, and its
  // state tells whether a fight is left.
  SetObjActive(sweep_button, info.battle_cnt() > 0);
  sweep_button->SetButtonState(raid.FightsLeft() > 0);
  // With no fight left but an unused run, this button stays enabled while the sweep is disabled.
  fightButton->SetButtonState(raid.HasUnusedRun() || raid.FightsLeft() > 0);
  TaskRewardRed->SetActive(raid.HasClaimableReward());
  RefrshBuffs();
  // Called directly so that new times show at once and not up to a second later.
  UpdateTimes();
}

void UIGuildBoss::ShowBoss() {
  Spawn(BossRoot->Show(boss_table->Spine));
  SetText(bossNameLabel, Load<DREnemy>(boss_table->BossID)->name);
  RewardRoot->Show(boss_table->Reward);
}

void UIGuildBoss::RefrshBuffs() {
  const auto& effects = BossData().buffs();
  BuffNode->SetActive(!effects.empty());
  // Goes through the cards, not the effects: with four cards and two effects, cards 0 and 1 are
  // filled and 2 and 3 hidden. Effects beyond the number of cards are not shown.
  for (int i = 0; i < std::ssize(Buffs); ++i) {
    const Ref<EnemyBuffItem>& card = Buffs[size_t(i)];
    SetObjActive(card, i < effects.size());
    if (i < effects.size()) card->InitData(Load<DRGuildBossEffect>(effects[i]));
  }
}

// The bonus is among them because it ends with the boosts' time.
void UIGuildBoss::UpdateTimes() {
  if (!boss_table) return;
  const auto& info = BossData();
  const int64_t now = Utils::TimeHelp::CurTime();
  // The start belongs to the running time and the end does not. With an end of 200, a clock of 199
  // shows one second left, and 200 shows the text for a closed boss.
  const bool running = info.start_time() <= now && now < info.end_time();
  SetTextEx(timeEndLabel, running ? Utils::TimeHelp::CountDownFullTimeToString(info.end_time() - now)
                                  : Utils::Text::GetLanguageText("Tips_NotOpen"));
  // The call writes the label and also returns what remains, which decides whether the label is
  // visible.
  const bool boosted = UpdateCountdown(info.add_data().duration(), *timeAddDurationLabel) > 0;
  SetObjActive(timeAddDurationLabel, boosted);
  const float percent = 100 * GuildBossBonus(*boss_table, info.add_data(), now);
  // Rounds to one decimal place: a bonus of 0.1234 is 12.34 percent, becomes 123 after scaling and
  // rounding, and is shown as 12.3.
  SetText(addition, "UIGuild_60", engine::ToText(std::round(percent * 10) / 10));
}

void UIGuildBoss::OnClickBossTips() {
  if (!boss_table) return;
  Utils::UI::OpenUI("UICommonInfo",
                    Utils::UIParameter::UICommonInfo{.item = bossNameLabel->object(),
                                                     .enemy = Load<DREnemy>(boss_table->BossID)});
}
