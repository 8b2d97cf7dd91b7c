#include "data/player/readers.h"

#include "data/core/into.h"
#include "data/player/energy.h"
#include "data/player/functions.h"
#include "data/player/player_account.h"
#include "data/player/rewards.h"
#include "data/player/server_storage.h"
#include "data/player/wallet.h"
#include "user.pb.h"

void Readers::EnergeInfo(const std::string& json) { Into<&Energy::EnergeInfo>(json); }
void Readers::FunctionSerMap(const std::string& json) { Into<&Functions::FunctionSerMap>(json); }
void Readers::WalletUpdate(const std::string& json) { Global<Wallet>().updateWallet(json); }
void Readers::RewardNotice(const std::string& json) { Global<Rewards>().RewardNotice(json); }
void Readers::UserInfo(const std::string& json) { Into<&PlayerAccount::UserInfo>(json); }
void Readers::FunctionData(const std::string& json) { IntoOwn<&Functions::functionData>(json); }
void Readers::MaiDianStorageData(const std::string& json) {
  IntoOwn<&ServerStorage::MaiDianStorageData>(json);
}
void Readers::StorageData(const std::string& json) { IntoOwn<&ServerStorage::StorageData>(json); }
