/*
 * Turns a hero's actions into animation names and starts them, with curAction and lockAnim
 * deciding which requests get through. InitAnimation settles the set of names that
 * GetAnimationName draws on. Play drives the battle spine, while the two UI methods drive uiSpine
 * and leave the lock and the current action alone.
 */
#include "battle/units/hero_animation.h"

#include "battle/battle.h"
#include "framework/art/ui_spine.h"

REGISTER(HeroAnimation);

namespace {

struct AnimationNames {
  const char *idle, *move, *attack, *dead;
};
constexpr AnimationNames kUsualNames{"idle", "walk", "atk", "die"};
constexpr AnimationNames kRotaryCutterNames{"daiji", "yidong", "daiji", "siwang"};

}  // namespace

void HeroAnimation::InitAnimation() {
  isInit = true;
  // A figure without that mode's motions keeps its usual ones.
  rotaryCutter = Battle::Instance() && TheBattle().gameMode == GameMode::RotaryCutter && spine &&
                 spine->Length(kRotaryCutterNames.idle) > 0;
}

std::string HeroAnimation::GetAnimationName(HeroAction action) const {
  const AnimationNames& names = rotaryCutter ? kRotaryCutterNames : kUsualNames;
  switch (action) {
    case HeroAction::Move:
      return names.move;
    case HeroAction::Atk:
      return names.attack;
    case HeroAction::Show:
      return isShow;
    case HeroAction::Dead:
      return names.dead;
    // Resurrection lands here too, so a revived hero goes straight into the idle loop.
    default:
      return names.idle;
  }
}

void HeroAnimation::Play(HeroAction action, Completion done, float timeScale) {
  // A repeated action is ignored, so a second attack needs another action in between to start.
  if (!isInit || action == curAction) return;
  if (lockAnim && action != HeroAction::Dead) return;
  if (curAction == HeroAction::Dead && action != HeroAction::Resurrection) return;
  curAction = action;
  spine->SetTimeScale(timeScale);
  if (action == HeroAction::Show) return;
  const std::string name = GetAnimationName(action);
  if (action != HeroAction::Atk && action != HeroAction::Dead) {
    spine->ClearEvent();  // or every round of the loop would complete the last attack again
    return spine->PlayLoop(name);
  }
  // A figure without the attack motion takes no lock, since the completion that lifts it might
  // never come.
  lockAnim = action == HeroAction::Atk && spine->Length(name) > 0;
  if (!done) return spine->Play(name, [this](const std::string&) { lockAnim = false; });
  spine->Play(name, [this, done = std::move(done)](const std::string& finished) {
    lockAnim = false;
    done(finished);
  });
}

void HeroAnimation::PlayUILoop(HeroAction action) { uiSpine->PlayLoop(GetAnimationName(action)); }

void HeroAnimation::PlayUIOnce(HeroAction action, std::function<void()> done) {
  // The screen's figure may be gone when the animation ends, so the callback checks its own
  // reference before touching anything.
  uiSpine->PlayOnce(GetAnimationName(action), [self = Ref(this), done = std::move(done)](const std::string&) {
    if (!self) return;
    self->uiSpine->PlayAnimation(self->GetAnimationName(HeroAction::Idle), true);
    if (done) done();
  });
}
