// Renaming, gift codes, the reward for binding the account, and its reset.
#include "data/settings/account_operations.h"

#include "consts.pb.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "localserver/accounts.h"
#include "localserver/checks.h"
#include "localserver/limits.h"
#include "localserver/store.h"
#include "localserver/wallet.h"
#include "user.pb.h"
#include "util/text.h"

namespace localserver {
namespace {

using namespace proto::user;
namespace consts = proto::consts;
using Utils::String::Folded;

constexpr size_t kLongestEmail = 254;

struct GiftCode {
  int32_t id;  // counts the redemption, so it never changes
  std::string_view code;
  int32_t item, count;
  int32_t level = 1;    // that the player needs
  int64_t expires = 0;  // Unix seconds; 0: never
};
// The defaults fill what a row omits: the first two gifts need only level 1 and never expire,
// while the third needs level 10. A new gift needs an id that no row has used before.
constexpr GiftCode kGiftCodes[] = {
    {1, "WELCOME", Const::DiamondID, 100},
    {2, "HOLDTHEWALL", Const::GoldID, 5000},
    {3, "VETERAN", Const::DiamondID, 300, 10},
    {4, "BETA2025", Const::EnergyID, 30, 1, 1'767'225'600},
};

struct ContactAddress {
  std::string email;
  DESCRIBE(email)
};

// Read from the table at each call, so a refund pays the price of today, which may differ from
// what the player once paid.
IntMap PriceOfName() { return {{Const::DiamondID, Const::GetTableConst(consts::RenamingConsumesDiamonds)}}; }

std::string Rename(CallContext& call) {
  const std::string& name = call.payload;
  // Refuses control characters such as tab and line break. An empty text passes this test, so only
  // NameFault can turn it down.
  const bool printable = std::ranges::none_of(engine::Decode(name), [](char32_t c) { return c < ' '; });
  Require(printable && !AccountOperations::NameFault(name), errors::InvalidName);
  auto& user = call.player.Change<UserInfo>();
  // The record holds the moment from which the next renaming is allowed, not that of the last one.
  // With a cooldown of 600, a renaming at 1000 stores 1600, and a call at exactly 1600 passes.
  Require(user.rename_time() <= call.now, errors::IsCoolingDown);
  Spend(call, PriceOfName(), "Rename");
  user.set_rename_time(call.now + Const::GetTableConst(consts::RenameCooldown));
  call.player.Change<ChosenName>().name = name;
  return ToJson(user);
}

std::string Redeem(CallContext& call) {
  const std::string typed = Folded(call.payload);
  // Both sides are folded, so the table may keep its codes in any form that Folded makes equal to
  // the player's text. Only the player's text is trimmed.
  const auto* gift = std::ranges::find_if(
      kGiftCodes, [&](const GiftCode& known) { return Folded(known.code) == engine::Trim(typed); });
  Require(gift != std::end(kGiftCodes));
  Require(gift->expires == 0 || call.now < gift->expires, errors::OutDate);
  Require(PlayerLevel(call) >= gift->level, errors::LevelNotEnough);
  // The claim is keyed by the id and not by the text, so respelling a code does not let a player
  // redeem it again.
  ClaimOnce(call, {"GiftCode", gift->id});
  GrantAward(call, {{gift->item, gift->count}}, "CDK");
  return "{}";
}

std::string BindingReward(CallContext& call) {
  // Other operation types, and a repeated claim, skip the reward and just get the record back
  // without an error.
  if (call.Read<AccountBindReq>().optype() == 1 && !call.player.Get<AccountBindData>().reward()) {
    Require(call.store_account, errors::PreNotFinish);
    call.player.Change<AccountBindData>().set_reward(true);
    GrantAward(call, {{Const::DiamondID, Const::GetTableConst(consts::BindAccountRewardDiamond)}},
               "BindAccount");
  }
  return ToJson(call.player.Get<AccountBindData>());
}

std::string StoreEmail(CallContext& call) {
  // The size counts bytes, not characters.
  Require(call.payload.size() <= kLongestEmail && call.payload.find('@') != std::string::npos);
  call.player.Change<ContactAddress>().email = call.payload;
  return "{}";
}

// The next call gives the records their initial values again.
std::string Recreate(CallContext& call) {
  // These must be copies, because Erase removes the records they come from.
  const ChosenName name = call.player.Get<ChosenName>();
  const StoreOrders orders = call.player.Get<StoreOrders>();
  call.player.Erase();
  call.player.Change<ChosenName>() = name;
  call.player.Change<StoreOrders>() = orders;
  call.player.Change<UserInfo>().set_create_time(call.now);
  return "{}";
}

// In older versions a name came some time after its payment, or never.
void ReturnPriceOfLostName(CallContext& call) {
  const bool paid = call.player.Get<UserInfo>().rename_time() > 0;
  // The refund needs all three signs: a renaming was paid, the account still goes by its first
  // name, and no chosen name is stored.
  if (!paid || call.user_name != FirstName(call.user) || !call.player.Get<ChosenName>().name.empty()) return;
  // Without this the same payment would be returned at each later run. It also ends the cooldown,
  // so the player can rename at once.
  call.player.Change<UserInfo>().clear_rename_time();
  Grant(call, PriceOfName(), "Rename");
}

constexpr CallRow kCalls[] = {
    {"rpc_rename", Rename},
    {"rpc_active_redeem_code", Redeem},
    {"rpc_account_binding_reward", BindingReward},
    {"rpc_bind_google_email", StoreEmail},
    {"rpc_gm_recreate_account", Recreate},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = ReturnPriceOfLostName);

}  // namespace localserver
