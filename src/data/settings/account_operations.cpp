/*
 * Runs the account operations as coroutines that ask the server and change local state only after
 * it has agreed. Binding has a fixed order: store sign-in, link on the server, the local flag, the
 * Linked event and last the reward, whose claim depends on that flag. Renaming needs two requests,
 * and a reset wipes the local save before it asks for the sign-out. Names are checked here without
 * a request.
 */
#include "data/settings/account_operations.h"

#include "data/core/ask_into.h"
#include "data/core/overlay.h"
#include "data/core/server_connection.h"
#include "data/player/local_save.h"
#include "data/player/player_account.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "engine/core/text.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/channel_features.h"
#include "platform/channel_logic.h"
#include "platform/native_bridge.h"
#include "platform/sdk_receive.h"
#include "user.pb.h"
#include "util/bad_words.h"
#include "util/time_help.h"

using Utils::UI::OpenUITips;

namespace {

constexpr int32_t kClaimReward = 1;

// A space of any kind, or a character that only steers those around it.
bool IsBlank(char32_t c) {
  // Both ends of a range belong to it. The first one takes in the control characters up to the
  // space; U+3164 is the Hangul filler, which shows nothing although it counts as a letter.
  constexpr std::pair<char32_t, char32_t> kBlank[] = {{0, ' '},         {0x7F, 0xA0},     {0x2000, 0x200F},
                                                      {0x2028, 0x202F}, {0x205F, 0x206F}, {0x3000, 0x3000},
                                                      {0x3164, 0x3164}, {0xFEFF, 0xFEFF}};
  return std::ranges::any_of(kBlank, [c](auto& range) { return c >= range.first && c <= range.second; });
}

void ReportToBoth(const char* event, const TextMap& values = {}) {
  ChannelLogic::GoogleEvent(event, values);
  ChannelLogic::SendShuShuEvent(event, values);
}

}  // namespace

const char* AccountOperations::NameFault(const std::string& name) {
  if (Utils::BadWordChecker::ContainBadWord(name)) return "ChangeName_Errorl";
  size_t units = 0;
  // A character above U+FFFF takes two UTF-16 units, so two emoji reach the minimum of 4 while
  // three Latin letters do not.
  for (char32_t c : engine::Decode(name)) units += c > 0xFFFF ? 2 : 1;
  if (units > kLongestName) return "ChangeName_Error2";
  // Five spaces are long enough but cannot be seen, so they get the same text as a name that is
  // too short.
  const bool unseen = std::ranges::all_of(engine::Decode(name), IsBlank);
  return unseen || units < kShortestName ? "ChangeName_Error3" : nullptr;
}

// Link sets the flag without touching the account record, whose GoogleId may still be empty right
// after binding.
bool AccountOperations::IsBound() const {
  return *linked_ || !Global<PlayerAccount>().User->GoogleId.empty();
}
bool AccountOperations::CanBind() const { return ChannelLogic::HasStoreLogin() && !IsBound(); }

Task<bool> AccountOperations::BindAccount() {
  ReportToBoth("google_bind_page_click");
  if (!co_await Link()) co_return false;
  if (const std::string& email = App::State<SDKConst>().GoogleEmail; !email.empty())
    ChannelLogic::EMUserEmail(email);
  ReportToBoth("google_bind_success", {{"google_account", ""}});
  ChannelLogic::SetShuShuUserProperties("login_binding_time", Utils::TimeHelp::TimeToUTCFullString(0, true),
                                        "user_setOnce");
  // Link has set the flag, so the claim is sent. Binding still returns true if the reward request
  // gets no answer.
  co_await ClaimDueReward();
  co_return true;
}

// The store account becomes the session's only after the link: else a reconnect could enter a stranger's
// game.
Task<bool> AccountOperations::Link() {
  // Lives until Link returns by whichever way, so it spans both the store's sign-in and the
  // server's answer.
  const Overlay overlay(0.35f, kStoreLoginSeconds);
  const AccountInfo account = co_await ChannelLogic::GoogleLogin();
  // A visitor sign-in succeeds without a store account to link, so it is treated as a failure.
  if (!account.sucess || account.loginType == AccountType::Visitor) {
    OpenUITips("Tips_LoginFailed", true);
    co_return false;
  }
  try {
    // A copy, so that client and session still belong together if the current connection is
    // replaced during the wait.
    const GameConnection connection = Global<ServerConnection>().current;
    co_await connection.Client->LinkGoogle(connection.Session, account.token);
  } catch (const std::exception& failure) {
    // The server's wording is the only sign of this case; any other text gets the general tip.
    const bool taken = std::string(failure.what()).find("belongs to another player") != std::string::npos;
    OpenUITips(taken ? "Settings_BindTaken" : "Tips_LoginFailed", true);
    ProcessServerException({"link"}, std::current_exception());
    co_return false;
  }
  *linked_ = true;
  // Raised after the flag is set, so a listener that asks CanBind already gets false.
  Linked.Raise(account);
  co_return true;
}

Task<> AccountOperations::RpcAccountBindingReward(int32_t optype) {
  if (OnChannel(PlatformType::IOS)) co_return;
  // Both "unknown" and "not claimed" ask the server; once claimed, only the dot is refreshed. A
  // request without an answer leaves the stored value as it was.
  if (!bind_reward_claimed_->value_or(false)) {
    proto::user::AccountBindReq request;
    request.set_optype(optype);
    const auto answer = co_await Ask<proto::user::AccountBindData>({"rpc_account_binding_reward", request});
    if (!answer) co_return;
    *bind_reward_claimed_ = answer->reward();
  }
  UpdateRedHot(RedDotType::BindGoogle);
}

Task<> AccountOperations::RpcGoogleEmail() {
  const std::string address = App::State<SDKConst>().GoogleEmail;
  if (address.empty()) co_return;
  if (!co_await AskDone({.id = "rpc_bind_google_email", .payload = address, .secret = true})) co_return;
  LogInfo("email send success");
  // Cleared only after the server took it: a failed attempt can be repeated, and after a
  // successful one the next call stops at the empty check.
  App::State<SDKConst>().GoogleEmail.clear();
}

Task<bool> AccountOperations::RpcActiveRedeemCode(std::string code) {
  const Call call{"rpc_active_redeem_code", code, true, std::make_shared<RedeemErrCode>()};
  try {
    // The throwing variant is used because the failure's text goes into the report.
    co_await AskTextOrThrow(call);
  } catch (const std::exception& e) {
    ChannelLogic::SendShuShuEvent("cdk", {{"code", code}, {"result", e.what()}});
    ProcessServerException(call, std::current_exception());
    co_return false;
  }
  ChannelLogic::SendShuShuEvent("cdk", {{"code", code}, {"result", "成功"}});
  OpenUITips("Tips_GetCodeReward", true);
  co_return true;
}

// The first request pays, and gives the player his name even if no answer comes. The second one confirms it.
Task<bool> AccountOperations::ChangeUserName(std::string name) {
  // Set before the request, since the push with the new amounts may come in ahead of the answer.
  Global<Wallet>().ReceiveInfo->Immediately = true;
  const Call call{"rpc_rename", name, true};
  auto& account = Global<PlayerAccount>();
  if (!co_await AskInto(call, account.UserInfo)) co_return false;
  try {
    const GameConnection connection = Global<ServerConnection>().current;
    co_await connection.Client->SetUserName(connection.Session, name);
  } catch (const std::exception&) {
    ProcessServerException(call, std::current_exception());
    co_return false;
  }
  // Reached only when both requests went through. The name is stored first, so listeners read the
  // new one.
  account.User->UserName = name;
  account.UserUpdate.Raise(*account.User);
  co_return true;
}

Task<> AccountOperations::ClaimDueReward() {
  if (IsBound()) co_await RpcAccountBindingReward(kClaimReward);
}

// The erasing flag goes up before the request and stays up through the sign-out; a refusal takes
// it down again.
Task<bool> AccountOperations::RpcRecreateAccount() {
  *Global<ServerConnection>().erasing = true;
  const bool done = co_await AskDone({"rpc_gm_recreate_account", "", true});
  *Global<ServerConnection>().erasing = done;
  if (!done) co_return false;
  // Must wait for the server's consent, or a refused reset would cost the player his local data.
  Global<LocalSave>().Erase();
  SignOutRequested.Raise(false);
  co_return true;
}
