#include "battle/scene/battle_guides.h"

#include "battle/battle.h"
#include "battle/units/hero.h"
#include "data/levels/levels.h"
#include "data/tutorial/guide_component.h"

REGISTER(BattleGuide1);
REGISTER(BattleGuide2);

namespace {

constexpr int32_t kFieldStep = 1;
constexpr int32_t kLevelUpStep = 2;

bool Done(int32_t step) { return Global<GuideComponent>().GuideComplete(step); }

}  // namespace

bool BattleGuideBase::CheckGuideID(int32_t step) {
  if (Global<Levels>().LastPassLevelID() > 1 || Done(step)) return false;
  return step == kFieldStep || (step == kLevelUpStep && Done(kFieldStep));
}

void BattleGuideBase::Complete(int32_t step) {
  Global<GuideComponent>().SetGuideID(step, "战斗引导");
  object().Destroy();
}

void BattleGuide1::CpnStart() {
  pause_.emplace();
  Step1->SetActive(true);
  Step2->SetActive(false);
  Spawn(ShowSecondStep());
}

Task<> BattleGuide1::ShowSecondStep() {
  co_await RealDelay(LockTime);
  Step2->SetActive(true);
}

void BattleGuide1::OnClickPanel() {
  Complete(kFieldStep);
  pause_.reset();
  if (Hero* hero = TheBattle().controlHero.Get()) hero->CheckBattleGuide();
}

void BattleGuide2::CpnStart() { TheBattle().OnHeroLvUpEvent.Add(this, &BattleGuide2::OnHeroLvUp); }
void BattleGuide2::OnHeroLvUp() { Complete(kLevelUpStep); }
