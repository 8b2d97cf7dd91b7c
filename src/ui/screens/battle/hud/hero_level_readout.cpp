// The level of the run and the experience towards the next one.
#include "battle/choices/level_up_queue.h"
#include "battle/modes/guild_fight.h"
#include "battle/units/hero.h"
#include "ui/screens/battle/hud/hud_part.h"

// Shows the controlled hero's level and experience, read afresh from the hero at each event.
// ShowLevel writes the level and then has OnHeroExpUpdateEvent move the slider, so a change of
// level corrects both. OnUpdateKnifeExp instead takes its numbers from the caller.
class HeroLevelReadout : public HudPart {
 public:
  void InitData() override;

  Ref<Label> LevelLabel;
  Ref<Slider> expSlider;
  DESCRIBE(LevelLabel, expSlider)

 private:
  void ShowLevel();
  void OnHeroExpUpdateEvent();
  void OnUpdateKnifeExp(int32_t level, int32_t exp, int32_t needExp);
};
REGISTER(HeroLevelReadout);

void HeroLevelReadout::InitData() {
  constexpr int32_t kFirstKnifeExp = 10;
  Battle& battle = TheBattle();
  // Gives the label and slider a start of level 1 with 0 of 10, which stays until there is a hero.
  // ShowLevel at the end replaces it if the hero is already here.
  OnUpdateKnifeExp(1, 0, kFirstKnifeExp);
  // This mode may report levels of its own. Nothing does so yet, and the hero's are shown as everywhere.
  if (battle.gameMode == GameMode::RotaryCutter)
    battle.OnUpdateUICutterExpEvent.Add(this, &HeroLevelReadout::OnUpdateKnifeExp);

  InBattle<LevelUpQueue>().LevelCounted.Add(this, &HeroLevelReadout::ShowLevel);
  battle.OnHeroInitEvent.Add(this, &HeroLevelReadout::ShowLevel);
  battle.OnRefreshUI.Add(this, &HeroLevelReadout::ShowLevel);
  battle.OnHeroExpUpdateEvent.Add(this, &HeroLevelReadout::OnHeroExpUpdateEvent);
  ShowLevel();
}

void HeroLevelReadout::ShowLevel() {
  // Has to come before the call below, which reads the hero's experience.
  if (!TheBattle().controlHero) return;
  LevelLabel->text = std::to_string(TheBattle().controlHero->Level);
  OnHeroExpUpdateEvent();
}

void HeroLevelReadout::OnHeroExpUpdateEvent() {
  const Battle& battle = TheBattle();
  const bool maxed =
      battle.IsGuildMode() && InBattle<GuildFight>().CurGuildBossLevel >= LevelUpQueue::kMaxGuildBossLevel;
  // Experience of 30 out of 120 sets the slider to 0.25. At the highest guild boss level it stands
  // full, whatever the hero's experience is.
  expSlider->SetValue(maxed ? 1 : float(battle.controlHero->Exp) / float(battle.controlHero->FullExp()));
}

void HeroLevelReadout::OnUpdateKnifeExp(int32_t level, int32_t exp, int32_t needExp) {
  LevelLabel->text = std::to_string(level);
  expSlider->SetValue(float(exp) / float(needExp));
}
