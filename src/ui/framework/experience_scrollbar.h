#pragma once
// Unused: no template of the game has it, and no code calls it.
// An experience gauge of two bars: what is owned, and behind it what a pending gain would make of it.
#include "engine/ui/graphic.h"
#include "framework/objects/component_base.h"

class ExperienceScrollbar : public ComponentBase {
 public:
  // The owned bar empties when `changeValue` reaches the next level; the gain bar shows `addValue`.
  void SetValue(float ownExp, float needExp, float changeValue, float addValue);
  Ref<engine::Image> OriginalScrollbar, GreenScrollbar;
  DESCRIBE(OriginalScrollbar, GreenScrollbar)
};
