/*
 * Runs two tutorial steps that both end in Complete, which reports the step and destroys the
 * guide's own object. The first holds a pausing pop-up until the panel is clicked, the second
 * waits for the level-up event.
 */
#include "battle/scene/battle_guides.h"

#include "battle/battle.h"
#include "battle/units/hero.h"
#include "data/tutorial/guide_component.h"

REGISTER(BattleGuide1);
REGISTER(BattleGuide2);

void BattleGuideBase::Complete(int32_t step) {
  Global<GuideComponent>().GuideComplete(step);
  object().Destroy();
}

void BattleGuide1::CpnAwake() {
  popup_.Open(BattlePopup::Kind::Tutorial);
  Step1->SetActive(true);
  Step2->SetActive(false);
  Spawn(ShowSecondStep());
}

Task<> BattleGuide1::ShowSecondStep() {
  // The pop-up has paused the battle, so the wait must not depend on game time.
  co_await RealDelay(LockTime);
  Step2->SetActive(true);
}

void BattleGuide1::OnClickPanel() {
  Complete(GuideComponent::kFieldStep);
  popup_.Close();
  closed();
  if (Hero* hero = TheBattle().controlHero.Get()) hero->CheckBattleGuide();
}

void BattleGuide2::CpnStart() { TheBattle().OnHeroLvUpEvent.Add(this, &BattleGuide2::OnHeroLvUp); }
void BattleGuide2::OnHeroLvUp() { Complete(GuideComponent::kLevelUpStep); }
