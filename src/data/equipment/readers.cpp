/*
 * Passes each JSON text on unchanged: two go to methods of the owning feature, the gem record
 * straight into its holder through Into.
 */
#include "data/equipment/readers.h"

#include "data/core/into.h"
#include "data/equipment/equip_slots.h"
#include "data/equipment/equipment.h"
#include "data/equipment/gems.h"
#include "inventory.pb.h"

void Readers::SlotData(const std::string& json) { Global<EquipSlots>().TakePartData(json); }
void Readers::GemExtData(const std::string& json) { Into<&Gems::gemExtData>(json); }
void Readers::EquipUpdate(const std::string& json) { Global<Equipment>().updateEquip(json); }
