#pragma once
// What levelling several pieces or slots at once takes: the gold, and the drawings of all parts together.
#include "data/equipment/equip_rules.h"
#include "ui/widgets/cost_material.h"

class LevelPrice : public ComponentBase {
 public:
  void Show(const LevelPlan& plan);  // hidden when it raises nothing

  Ref<CostMaterialCommon> gold, drawings;
  DESCRIBE(gold, drawings)
};
