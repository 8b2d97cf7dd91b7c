/*
 * Hands each kind of JSON text to the feature that keeps it; parsing and follow-up work happen
 * there.
 */
#include "data/machines/readers.h"

#include "data/core/into.h"
#include "data/machines/mecha_chips.h"
#include "data/machines/pets.h"
#include "data/machines/war_machines.h"
#include "inventory.pb.h"

// Goes straight to the PetInfo member, whereas the login answer passes through TakeLoginAnswer and
// its follow-up steps.
void Readers::StoredPetInfo(const std::string& json) { Into<&Pets::PetInfo>(json); }
void Readers::PetInfo(const std::string& json) { Global<Pets>().TakeLoginAnswer(json); }
void Readers::PetUpdate(const std::string& json) { Global<Pets>().UpdatePetInfo(json); }
void Readers::PetData(const std::string& json) { Global<WarMachines>().TakeList(json); }
void Readers::MechaChipChange(const std::string& json) { Global<MechaChips>().UodateMechaChipData(json); }
