#include "app/hub/user_storage.h"

#include "data/core/server_connection.h"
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
};
constexpr StorageRow kObjects[] = {
    {"GiftBags", Readers::GiftBagsInfo},
    {"LevelInfo", Readers::LevelInfo},
    {"LevelRevive", Readers::LevelRevive},
    {"RspPetAction", Readers::PetInfo},
    {"MonthCards", Readers::MonthCardsInfo},
    {"UserEnergeInfo", Readers::EnergeInfo},
    {"UserInfo", Readers::UserInfo},
    {"NoviceSign", Readers::NewbieInfo},
    {"SignInAward", Readers::SignInAward},
    {"BuyGoodInfo", Readers::BuyGoodInfo},
    {"UserFrunds", Readers::UserFrundsInfo},
    {"EvolveData", Readers::EvolveInfo},
    // Written by the game itself.
    {"ClientFunction", Readers::FunctionData},
    {"ClientGuide", Readers::GuideData},
    {"MaiDianFunction", Readers::MaiDianStorageData},
    {"ServerStorageDataKey", Readers::StorageData},
};

constexpr int kPage = 100;

Task<gameserver::StoragePage> List(std::string collection, std::string cursor) {
  const GameConnection from = Global<ServerConnection>().current;
  const std::string user = from.Account.User.Id;
  auto listing = from.Client->ListStorage(from.Session, collection, user, kPage, cursor);
  gameserver::StoragePage page = co_await listing;
  co_return page;
}

// One record that does not read costs the player its content, not his login.
void Take(const gameserver::StorageObject& object, const std::function<void(const std::string&)>& take) {
  Guard(("stored record " + object.Collection + "/" + object.Key).c_str(), [&] { take(object.Value); });
}

}  // namespace

Task<> GetAllData() {
  auto listing = List("user", "");
  const gameserver::StoragePage page = co_await listing;
  for (auto& object : page.Objects) {
    Utils::Debugger::Log("GetAllData:" + object.Key + " => " + object.Value);
    for (auto& row : kObjects)
      if (row.key == object.Key) Take(object, row.read);
  }
}

Task<> ReadCollection(std::string collection, std::function<void(const std::string&)> take) {
  std::string cursor;
  do {
    const gameserver::StoragePage page = co_await List(collection, cursor);
    for (auto& object : page.Objects) Take(object, take);
    cursor = page.Cursor;
  } while (!cursor.empty());
}
