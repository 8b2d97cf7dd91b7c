#pragma once
// Parse the JSON of login answers, pushes and storage objects into the player features. The tables in
// app/hub/ call them, so that they need none of the features' headers.
#include <string>

namespace Readers {

void EnergeInfo(const std::string& json);
void FunctionSerMap(const std::string& json);
void WalletUpdate(const std::string& json);
void RewardNotice(const std::string& json);
void UserInfo(const std::string& json);
void FunctionData(const std::string& json);
void MaiDianStorageData(const std::string& json);
void StorageData(const std::string& json);

}  // namespace Readers
