#include "app/hub/user_storage.h"

#include "data/core/storage_list.h"
#include "data/levels/readers.h"
#include "data/machines/readers.h"
#include "data/offers/readers.h"
#include "data/player/readers.h"
#include "data/talents/readers.h"
#include "data/tasks/readers.h"
#include "data/tutorial/readers.h"
#include "util/debugger.h"

namespace {

struct StorageRow {
  std::string_view key;
  void (*read)(const std::string& json);
  bool own = false;  // written by the game itself, which knows the newest state
};
constexpr StorageRow kObjects[] = {
    {"GiftBags", Readers::GiftBagsInfo},
    {"LevelInfo", Readers::LevelInfo},
    {"LevelRevive", Readers::LevelRevive},
    {"RspPetAction", Readers::StoredPetInfo},
    {"MonthCards", Readers::MonthCardsInfo},
    {"UserEnergeInfo", Readers::EnergeInfo},
    {"UserInfo", Readers::UserInfo},
    {"NoviceSign", Readers::NewbieInfo},
    {"SignInAward", Readers::SignInAward},
    {"BuyGoodInfo", Readers::BuyGoodInfo},
    {"UserFrunds", Readers::UserFrundsInfo},
    {"EvolveData", Readers::EvolveInfo},
    {"ClientFunction", Readers::FunctionData, true},
    {"ClientGuide", Readers::GuideData, true},
    {"MaiDianFunction", Readers::MaiDianStorageData, true},
    {"ServerStorageDataKey", Readers::StorageData, true},
};

Task<> ReadObjects(bool own) {
  auto listing = ListStoragePage("user", "");
  const gameserver::StoragePage page = co_await listing;
  for (auto& object : page.Objects) {
    Utils::Debugger::Log("GetAllData:" + object.Key + " => " + object.Value);
    for (auto& row : kObjects)
      if (row.key == object.Key && (own || !row.own)) ReadStorageObject(object, row.read);
  }
}

}  // namespace

Task<> GetAllData() { return ReadObjects(true); }
Task<> ReadServerRecords() { return ReadObjects(false); }
