/*
 * Takes every native message by name to its handler, which stores a fact in SDKConst, ends a wait
 * in NativeAnswers or passes the text on to payments, prices or the player. ChannelLogic's
 * requests return nothing themselves, so a caller that awaits one is woken only from here.
 * Messages that nobody asked for take the same path.
 */
#include "platform/sdk_receive.h"

#include <cmath>

#include "engine/core/text.h"
#include "engine/host/device.h"
#include "engine/services/events.h"
#include "framework/error_upload.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/channel_player.h"
#include "platform/device_info.h"
#include "platform/mini_game.h"
#include "platform/store_payment.h"
#include "util/debugger.h"

REGISTER(SDKReceive);

namespace {

SDKConst& Told() { return App::State<SDKConst>(); }
NativeAnswers& Answers() { return App::State<NativeAnswers>(); }

void OnVideo(const std::string& revenue) {
  auto& player = ChannelPlayer::Current();
  const auto earned = engine::ParseOr0<double>(revenue);
  // A text that is no number parses to 0, and infinity or NaN would spoil the running total for
  // good, so neither is added. The video counts as watched all the same.
  if (std::isfinite(earned) && earned > 0) player.AddAdRevenue(earned);
  // With nobody waiting this does nothing, yet the view is still counted below.
  Answers().video.Answer(true);
  player.AddViewADCount();
  player.ReportAdTotal();
}
void OnNoVideo(const std::string&) {
  Answers().video.Answer(false);
  LogWarning("PlayVideoFail");
  Utils::UI::OpenUITips("Tips_AdNotReady", true);
}

// NativeHandler holds a bare function pointer that receives only the text, so the account type has
// to be fixed as a template argument; OnPayment does the same with its result.
template <AccountType kind>
void OnLogin(const std::string& answer) {
  Answers().login.Answer(ReadAccount(kind, answer));
}

template <Payment::Result result>
void OnPayment(const std::string& json) {
  ChannelLogic::StoreAnswered(result, json);
}

// " True " sets the state and answers true; "false" clears it and answers false. An empty or
// unknown word leaves the stored state alone and still answers true.
void OnVpn(const std::string& state) {
  const std::string_view word = engine::Trim(state);
  const bool on = engine::EqualNoCase(word, "true");
  const bool known = on || engine::EqualNoCase(word, "false");
  if (known) Told().vpnState = on;
  Answers().vpn.Answer(!known || on);  // when in doubt there is one
}
// Only these two exact words count; with any other text the last known state stays.
void OnPermission(const std::string& state) {
  if (state == "true" || state == "false") Told().SystemNotification = state == "true";
}

void OnEmail(const std::string& email) {
  Told().GoogleEmail = email;
  ChannelLogic::SetShuShuUserProperties("Email", email, "user_set");
}

// The field is a template argument, so one body serves each message that is merely stored.
template <std::string SDKConst::* field>
void Keep(const std::string& text) {
  Told().*field = text;
}

void OnPushToken(const std::string& token) {
  Told().FireBaseFCMToken = token;
  ChannelPlayer::Current().PushTokenArrived();
}

// Android and iOS names for the same event share a handler. A failed iOS login goes through
// OnLogin with an empty text, so that it takes the same way to the waiting caller as a success.
constexpr NativeHandler kMessages[] = {
    {"PlayVideoSuccess", OnVideo},
    {"PlayVideoFail", OnNoVideo},
    {"ThirdLoginResult", OnLogin<AccountType::Google>},
    {"OnIOSLoginSuc", OnLogin<AccountType::IOS>},
    {"OnIOSLoginFail", [](const std::string&) { OnLogin<AccountType::IOS>(""); }},
    {"QueryGoogleProductSuc", StorePrices::Arrived},
    {"QueryIOSProductSucCallBack", StorePrices::Arrived},
    {"QueryGoogleProductFail", StorePrices::Refused},
    {"QueryIOSProductFailCallBack", StorePrices::Refused},
    {"PaySuccess", OnPayment<Payment::Paid>},
    {"PayCancel", OnPayment<Payment::Cancelled>},
    {"PayFail", OnPayment<Payment::Failed>},
    {"VPNState", OnVpn},
    {"GetGaidResultSuc", Keep<&SDKConst::gaid>},
    {"GetGaidResultFail", [](const std::string&) { Told().gaid.clear(); }},
    {"SetFirebaseFCMToken", OnPushToken},
    {"GetIOSFCMToken", OnPushToken},
    {"SetNotificationPermission", OnPermission},
    {"SetUserEmail", OnEmail},
    {"FirebaseDynamicLinksGet", [](const std::string&) { Told().recommendReward = true; }},
    {"UseMemory", Keep<&SDKConst::UseMemory>},
    {"SendTryCatchLog", ErrorUpload::NativeUpload},
    {"ASDebug", Utils::Debugger::Log},
};

}  // namespace

void SDKReceive::OnCreate() { engine::EventOf<engine::NativeMessage>().Add(this, &SDKReceive::Hear); }

void SDKReceive::Hear(const engine::NativeMessage& message) {
  // The first match wins, in the order of the tables, so a name repeated in a later one would
  // never be reached. The first element is converted by hand because the list needs a single type.
  for (std::span<const NativeHandler> table :
       {std::span<const NativeHandler>(kMessages), MiniGame::Messages(), DeviceInfo::Messages()})
    for (auto& handler : table)
      if (handler.message == message.message) return handler.take(message.text);
  // Only the name is logged, as the text may hold a token.
  LogWarning("The native side says what nobody knows: " + message.message);
}
