#include "app/hub/user_storage.h"

#include "activity.pb.h"
#include "app/hub/into.h"
#include "app/hub/server_storage.h"
#include "app/init_controller.h"
#include "data/energy.h"
#include "data/functions.h"
#include "data/funds.h"
#include "data/gift_packs.h"
#include "data/guide_progress.h"
#include "data/levels.h"
#include "data/month_cards.h"
#include "data/pets.h"
#include "data/player_account.h"
#include "data/recharge_rewards.h"
#include "data/sign_ins.h"
#include "data/talents.h"
#include "inventory.pb.h"
#include "user.pb.h"
#include "util/debugger.h"

namespace {

struct StorageRow {
  std::string_view key;
  void (*read)(const std::string& json);
};
constexpr StorageRow kObjects[] = {
    {"GiftBags", Into<&GiftPacks::GiftBagsInfo>},
    {"LevelInfo", Into<&Levels::LevelInfo>},
    {"LevelRevive", Into<&Levels::LevelRevive>},
    {"RspPetAction", Into<&Pets::PetInfo>},
    {"MonthCards", Into<&MonthCards::MonthCardsInfo>},
    {"UserEnergeInfo", Into<&Energy::EnergeInfo>},
    {"UserInfo", Into<&PlayerAccount::UserInfo>},
    {"NoviceSign", Into<&SignIns::NewbieInfo>},
    {"SignInAward", Into<&SignIns::SignInAward>},
    {"BuyGoodInfo", Into<&RechargeRewards::BuyGoodInfo>},
    {"UserFrunds", Into<&Funds::UserFrundsInfo>},
    {"EvolveData", Into<&Talents::EvolveInfo>},
    // Written by the game itself.
    {"ClientFunction", IntoOwn<&Functions::functionData>},
    {"ClientGuide", IntoOwn<&GuideProgress::guideData>},
    {"MaiDianFunction", IntoOwn<&ServerStorage::MaiDianStorageData>},
    {"ServerStorageDataKey", IntoOwn<&ServerStorage::StorageData>},
};

constexpr int kPage = 100;

Task<gameserver::StoragePage> List(std::string collection, std::string cursor) {
  const GameConnection from = ClientEntry::initController()->connection();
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
    auto listing = List(collection, cursor);
    const gameserver::StoragePage page = co_await listing;
    for (auto& object : page.Objects) Take(object, take);
    cursor = page.Cursor;
  } while (!cursor.empty());
}
