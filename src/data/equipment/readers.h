#pragma once
// Parse the JSON of login answers, pushes and storage objects into the equipment features. The tables in
// app/hub/ call them, so that they need none of the features' headers.
#include <string>

namespace Readers {

void SlotData(const std::string& json);
void GemExtData(const std::string& json);
void EquipUpdate(const std::string& json);

}  // namespace Readers
