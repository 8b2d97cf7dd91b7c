// What the HUD shows in the fight against a guild boss: the damage dealt, the time left and the boss's level.
#include "battle/choices/level_up_queue.h"
#include "battle/modes/guild_fight.h"
#include "ui/screens/battle/hud/wave_readout.h"
#include "util/short_text.h"
#include "util/text.h"

// Borrows the time and process labels of WaveReadout and adds a damage label of its own. InitData
// subscribes to damage, time and level, then writes the current values once, so the labels are
// right before the first event. Outside guild mode it does neither and leaves the labels alone.
class GuildReadout : public HudPart {
 public:
  void InitData() override {
    Battle& battle = TheBattle();
    if (!battle.IsGuildMode()) return;
    battle.OnGuildBossDmgEvent.Add(this, &GuildReadout::OnGuildBossDmgUpdate);
    battle.OnGuildBossTimeEvent.Add(waves.Get(), &WaveReadout::RefreshTimeLabel);
    InBattle<LevelUpQueue>().LevelCounted.Add(this, &GuildReadout::RefreshGuildBossLevelText);

    const GuildFight& fight = InBattle<GuildFight>();
    OnGuildBossDmgUpdate(fight.CountedDamage());
    waves->RefreshTimeLabel(int64_t(fight.GuildBossCountdown));
    RefreshGuildBossLevelText();
  }

  Ref<WaveReadout> waves;
  Ref<Label> GuildDmgVal;
  DESCRIBE(waves, GuildDmgVal)

 private:
  static constexpr int64_t kLargestPlainDamage = 1'000'000;

  void OnGuildBossDmgUpdate(int64_t damage) {
    // Exactly 1000000 is still written in full; from 1000001 on GetNumberK shortens it.
    GuildDmgVal->text =
        damage <= kLargestPlainDamage ? std::to_string(damage) : Utils::Game::GetNumberK(damage);
  }

  void RefreshGuildBossLevelText() {
    const int32_t level = InBattle<GuildFight>().CurGuildBossLevel;
    // From the highest level on, the label shows the text for the maximum in place of a number.
    const bool maxed = level >= LevelUpQueue::kMaxGuildBossLevel;
    SetTextEx(waves->processLabel,
              maxed ? Utils::Text::GetLanguageText("Battle_MaxLevel") : Utils::Text::LevelText(level));
  }
};
REGISTER(GuildReadout);
