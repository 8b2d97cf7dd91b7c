#pragma once
// Parse the JSON of login answers, pushes and storage objects into the machines features. The tables in
// app/hub/ call them, so that they need none of the features' headers.
#include <string>

namespace Readers {

void StoredPetInfo(const std::string& json);
void PetInfo(const std::string& json);
void PetUpdate(const std::string& json);
void PetData(const std::string& json);
void MechaChipChange(const std::string& json);

}  // namespace Readers
