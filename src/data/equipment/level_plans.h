#pragma once
// What one press of "level up" would do now, with all that the player owns. The screens show it before they
// ask the server for it.
#include "data/equipment/equip_rules.h"
#include "data/equipment/piece_models.h"

LevelPlan PlanPieceLevels(const std::vector<EquipPtr>& pieces);
LevelPlan PlanSlotLevels();  // of all body parts
