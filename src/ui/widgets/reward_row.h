#pragma once
// A row of item cells for a reward: `rewards 400x90` in the template, rewards->Show(row->Award) in the code.
// The cells are as high as the row, and smaller when that many would not fit.
#include "engine/assets/template.h"
#include "framework/objects/component_base.h"

class RewardRow : public ComponentBase {
 public:
  // Until it has been received, the row lists what this player would get: keepsakes for a hero whom he has.
  void Show(const IntMap& promised, bool received = false);

  engine::Prefab cell;
  float gap = 8;
  bool centered = true;  // else from the left
  DESCRIBE(cell, gap, centered)
};
