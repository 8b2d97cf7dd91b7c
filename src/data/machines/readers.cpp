#include "data/machines/readers.h"

#include "data/core/into.h"
#include "data/machines/mecha_chips.h"
#include "data/machines/pets.h"
#include "data/machines/war_machines.h"
#include "inventory.pb.h"

void Readers::PetInfo(const std::string& json) { Into<&Pets::PetInfo>(json); }
void Readers::PetData(const std::string& json) { Into<&WarMachines::PetData>(json); }
void Readers::MechaChipChange(const std::string& json) {
  Global<MechaChips>().MechaChipList.Take(FromJson<proto::inventory::MechaChip>(json));
}
