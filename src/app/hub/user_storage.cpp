/*
 * Fills the game's records from the storage objects in the player's collection. One table maps a
 * key to its reader; ReadObjects lists the collection, adds what is lacking and runs the matching
 * reader on each object. The two public calls differ only in the flag that lets the game's own
 * records be read too.
 */
#include "app/hub/user_storage.h"

#include "data/core/into.h"
#include "data/core/storage_list.h"
#include "data/levels/levels.h"
#include "data/machines/pets.h"
#include "data/offers/funds.h"
#include "data/offers/gift_packs.h"
#include "data/offers/month_cards.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/energy.h"
#include "data/player/functions.h"
#include "data/player/player_account.h"
#include "data/player/server_storage.h"
#include "data/talents/talents.h"
#include "data/tasks/novice_gifts.h"
#include "data/tasks/sign_ins.h"
#include "data/tutorial/guide_progress.h"
#include "inventory.pb.h"
#include "user.pb.h"
#include "util/debugger.h"

namespace {

struct StorageRow {
  std::string_view key;
  void (*read)(const std::string& json);
  bool own = false;  // written by the game itself, which knows the newest state
};
constexpr StorageRow kObjects[] = {
    {"GiftBags", Into<&GiftPacks::GiftBagsInfo>},
    {"LevelInfo", Into<&Levels::LevelInfo>},
    {"LevelRevive", Into<&Levels::LevelRevive>},
    {"RspPetAction", Into<&Pets::PetInfo>},
    {"MonthCards", Into<&MonthCards::MonthCardsInfo>},
    {"UserEnergeInfo", Into<&Energy::EnergeInfo>},
    {"UserInfo", Into<&PlayerAccount::UserInfo>},
    {"NoviceSign", Into<&NoviceGifts::NewbieInfo>},
    {"SignInAward", Into<&SignIns::SignInAward>},
    {"BuyGoodInfo", Into<&RechargeRewards::BuyGoodInfo>},
    {"UserFrunds", Into<&Funds::UserFrundsInfo>},
    {"EvolveData", Into<&Talents::EvolveInfo>},
    {"ClientFunction", Into<&Functions::functionData>, true},
    {"ClientGuide", Into<&GuideProgress::guideData>, true},
    {"MaiDianFunction", Into<&ServerStorage::MaiDianStorageData>, true},
    {"ServerStorageDataKey", Into<&ServerStorage::StorageData>, true},
};

Task<> ReadObjects(bool own) {
  gameserver::StoragePage page = co_await ListStoragePage("user", "");
  // Own keys that the answer lacks are added, so that the loop below visits them as well;
  // otherwise a ClientGuide unknown to the server would be passed over. It is done before that
  // loop because adding to the list while walking it would invalidate the iteration.
  for (auto& row : kObjects)  // the server may never have heard of what waits on this device
    if (own && row.own && std::ranges::count(page.Objects, row.key, &gameserver::StorageObject::Key) == 0)
      page.Objects.push_back({.Collection = "user", .Key = std::string(row.key), .Value = ""});
  for (auto& object : page.Objects) {
    Utils::Debugger::Log("GetAllData:" + object.Key + " => " + object.Value);
    // An object whose key is not in the table is logged and otherwise ignored. Without the flag, a
    // row such as ClientFunction is skipped even when the server has sent it, so a later reading
    // does not put an older copy over the state in the game.
    for (auto& row : kObjects)
      if (row.key == object.Key && (own || !row.own)) ReadStorageObject(object, row.read);
  }
}

}  // namespace

Task<> GetAllData() { return ReadObjects(true); }
Task<> ReadServerRecords() { return ReadObjects(false); }
