#pragma once
// Parse the JSON of login answers, pushes and storage objects into the challenges features. The tables in
// app/hub/ call them, so that they need none of the features' headers.
#include <string>

namespace Readers {

void RuinsInfo(const std::string& json);
void DailyInfo(const std::string& json);
void TrialInfo(const std::string& json);
void NewTowerInfo(const std::string& json);

}  // namespace Readers
