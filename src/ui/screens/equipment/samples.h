#pragma once
// Pieces that nobody owns, for the sample parameters of the equipment screens.
#include "data/equipment/piece_models.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"

inline constexpr int32_t kSampleGem = 247012;

inline EquipPtr SamplePiece(int32_t id = 301104) {
  return std::make_shared<EquipModel>(*Utils::Table::Load<DREquipment>(id));
}

inline AccessoryPtr SampleAccessory() {
  return std::make_shared<AccessoryModel>(*Utils::Table::Load<DRAccessory>(410103));
}
