/*
 * Plays effects once and hides them afterwards; PlayAni stops and hides each one before it spawns
 * a new run, so the effects play side by side.
 */
#include "ui/widgets/effects.h"

REGISTER(CommonUpgradeAni);

Task<> PlayOnce(Ref<engine::Animated> effect, std::string animation) {
  if (!effect || !effect->Has(animation)) co_return;
  effect->object().SetActive(true);
  effect->Play(animation, false);
  while (effect && effect->Playing() && effect->object().ActiveInTree()) co_await NextStep();
  // The effect may have been destroyed during the wait.
  if (effect) effect->object().SetActive(false);
}

void CommonUpgradeAni::PlayAni(bool startPlay) {
  for (const auto& effect : ani) {
    if (!effect) continue;
    effect->Stop();
    effect->object().SetActive(false);
    if (startPlay) Spawn(PlayOnce(effect, "01"));
  }
}
