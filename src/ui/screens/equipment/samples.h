#pragma once
// What the equipment screens show when they are opened without a parameter.
#include "data/equipment/piece_models.h"
#include "data/player/wallet.h"
#include "framework/enumerations/items.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"

// One of the player's, if he has any.
inline int32_t SampleGem() {
  for (const ItemModel& item : Global<Wallet>().ItemList())
    if (item.Table->Type == int32_t(Const::TableDefine::ItemType::Gem)) return item.Table->Id;
  return 247012;
}

// Pieces that nobody owns.
inline EquipPtr SamplePiece(int32_t id = 301104) {
  return std::make_shared<EquipModel>(*Utils::Table::Load<DREquipment>(id));
}

inline AccessoryPtr SampleAccessory() {
  return std::make_shared<AccessoryModel>(*Utils::Table::Load<DRAccessory>(410103));
}
