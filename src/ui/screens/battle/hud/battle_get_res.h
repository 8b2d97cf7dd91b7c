#pragma once
// The fountain of coins or diamonds that a chest's reward makes.
#include "engine/render/particles.h"
#include "framework/objects/component_base.h"

class BattleGetRes : public GameComponent {
 public:
  void PlayAnim(bool gold);

  Ref<engine::Particles> goldAnim, diamondAnim;
  DESCRIBE(goldAnim, diamondAnim)
};
