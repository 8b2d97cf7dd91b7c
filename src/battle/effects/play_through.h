#pragma once
// For effects whose hit event must not be lost: a portal that brings an enemy, the smoke of a transformation.
#include "battle/effects/effect.h"

// Calls back at the effect's hit event. The effect returns to the pool by itself, but not before that.
inline void PlayThrough(Effect& effect, std::function<void()> hit) {
  effect.SetHitEvent(std::move(hit));
  effect.AutoReturnPool(std::max(effect.destroyTime, effect.EffectEventTime));
}
