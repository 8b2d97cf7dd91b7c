/*
 * Translates one wallet message into analytics calls. ReportWallet runs when the purse already
 * holds the new amounts, so it needs the copy in `before` to notice a new level. It then sends the
 * amounts as attributes of the player and the differences as totals and events. The table picks
 * the names by item id, and a null name leaves that call out.
 */
#include "data/player/wallet_report.h"

#include "data/player/analytics_events.h"
#include "data/player/analytics_milestones.h"
#include "data/player/energy.h"
#include "framework/constants.h"
#include "platform/analytics.h"
#include "tables/item_tables.h"

using namespace ChannelLogic;

namespace {

// Under which names the services keep what a player owns.
struct ToldRow {
  int32_t id;
  const char* now;     // attribute of the player
  const char* always;  // attribute of all later events
  const char* total;   // gained and spent in all, such as total_energyGet_num and total_energyCme_num
  const char* resource = nullptr;  // currencies are reported as resources, all others as items
};
// RecruitCard, for example, has neither a total nor a resource name, so its changes go out through
// MDEvent_ItemChange alone.
constexpr ToldRow kTold[] = {
    {Const::EnergyID, "tmp_energy", "tmp_energy", "energy", "体力"},
    {Const::DiamondID, "tmp_diamond", "tmp_diamond", "diamond", "钻石"},
    {Const::GoldID, "tmp_goldcoins", "tmp_goldcoins", "goldcoins", "金币"},
    {Const::FoodId, "tmp_PetFood", nullptr, "PetFood"},
    {Const::DemonCrystalID, "tmp_demonCrystal", "tmp_demonCrystal", "demonCrystal"},
    {Const::GuildCoinID, "tmp_guildcoin", "tmp_GuildCoin", "guildcoin"},
    {Const::GoldKeyID, "tmp_Goldkey", "tmp_Goldkey", "Goldkey"},
    {Const::SliveryKeyID, "tmp_Silverkey", "tmp_Silverkey", "Silverkey"},
    {Const::DiamondKeyID, "tmp_Diamondkey", "tmp_Diamondkey", nullptr},
    {Const::RecruitCard, "tmp_RecruitCard", "tmp_RecruitCard", nullptr},
    {Const::SoulCoinID, "tmp_SoulCoin", "tmp_SoulCoin", nullptr},
    {Const::CoinID, "tmp_ResurrectionCoins", "tmp_ResurrectionCoins", "ResurrectionCoins"},
    {Const::VoidDebrisID, "tmp_VoidDebris", "tmp_VoidDebris", nullptr},
};
const ToldRow* FindTold(int32_t id) {
  for (auto& row : kTold)
    if (row.id == id) return &row;
  return nullptr;
}

// A jump over several levels is one event: from 10 to 13 only 13 is sent.
void ReportLevel(int64_t level) {
  const std::string text = std::to_string(level);
  AFMD_NewUserLevel(level);
  SendShuShuEvent("userLevel_up", {{"userLevel_num", text}});
  SetStaticShuShuSuperProperties("current_level", text);
  SetShuShuUserProperties("current_level", text, "user_set");
}

// The difference keeps its sign: 50 gold gained adds 50 to total_goldcoinsGet_num, 50 spent adds
// -50 to total_goldcoinsCme_num. Guild coins use the Get total both ways.
void ReportChange(int32_t id, int64_t change, const std::string& reason) {
  const std::string text = std::to_string(change);
  const ToldRow* told = FindTold(id);
  if (told && told->total)
    SetShuShuUserProperties(std::string("total_") + told->total +
                                (change > 0 || id == Const::GuildCoinID ? "Get" : "Cme") + "_num",
                            text, "user_add");
  if (told && told->resource) {
    SendShuShuEvent("resource_change", {{"reason", reason},
                                        {"resource_name", told->resource},
                                        {"change_type", change > 0 ? "获取" : "消耗"},
                                        {"change_num", text}});
    GoogleEvent("resources_get",
                {{"resources", told->resource}, {"change_reason", reason}, {"change_amount", text}});
  } else if (const auto row = Utils::Table::Load<DRItem>(id);
             row && id != Const::FoodId && id != Const::ExpID) {
    // Food stops at its total above, and experience, which has no row in the table either, is not
    // reported as a change at all.
    MDEvent_ItemChange(reason, *row, int32_t(change));
  }
}

}  // namespace

void ReportWallet(const Wallet::Amounts& now, const Wallet::Amounts& changes, const std::string& reason,
                  const UserWallet& before, bool first) {
  // In the first message the old level is still the default 0, so without `first` each login would
  // look like a new level.
  if (!first && Global<Wallet>()->level != before.level) ReportLevel(Global<Wallet>()->level);
  for (auto& [id, amount] : now) {
    const std::string text = std::to_string(amount);
    // Goes out whenever the message lists the id, with the amount now held, even if it is the same
    // as before.
    if (id == Const::DiamondID) GoogleEvent("each_user_accgreencoins", {{"diamond", text}});
    if (id == Const::GoldID) GoogleEvent("each_user_acccoins", {{"coins", text}});
    const ToldRow* told = FindTold(id);
    if (!told) continue;
    if (!first && told->always) SetStaticShuShuSuperProperties(told->always, text);
    SetShuShuUserProperties(told->now, text, "user_set");
  }
  // Without differences from the server this loop does nothing, and the attributes above are all
  // that is sent.
  for (auto& [id, change] : changes) ReportChange(id, change, reason);
  // The Tapjoy id only marks where the diamonds came from; the number sent is the gain in
  // diamonds.
  if (changes.Has(Const::TapjoyID) && changes.Get(Const::DiamondID) > 0)
    SendShuShuEvent("Tapjoy_get", {{"num", std::to_string(changes.Get(Const::DiamondID))}});
}
