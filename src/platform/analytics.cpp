/*
 * Turns game events into text arguments for calls to the native host. The senders either receive
 * JSON or build it with PairJson, which makes it plain ASCII, and then go through Send, which
 * drops test accounts, logs the call if the build setting asks for it and calls the host methods
 * in order. Page events need a page name and Adjust events a token first; without it nothing is
 * sent.
 */
#include "platform/analytics.h"

#include <algorithm>

#include "engine/core/text.h"
#include "framework/open_ui.h"
#include "platform/analytics_pages.h"
#include "platform/channel_player.h"
#include "platform/channel_settings.h"
#include "platform/native_bridge.h"

namespace {

// Attribution events whose tokens are the same on every build of a channel.
struct KnownToken {
  std::string_view event;
  const char *android, *ios;
};
constexpr KnownToken kKnownTokens[] = {
    {"player_level_10", "n6hy1c", "z8pt4w"},
    {"player_level_15", "f3ld7s", "j9cx2n"},
    {"player_level_25", "q5wv8k", "m1zr6t"},
};

// The way that everything takes: nothing of test accounts, shown to developers who asked, then to the host.
void Send(bool BuildSettings::* shown, std::initializer_list<const char*> methods,
          const StringList& arguments) {
  // This check stands before the log, so a test account leaves no trace there either.
  if (ChannelPlayer::Current().TestAccount()) return;
  if (App::State<BuildSettings>().*shown) {
    // The line names the first method even when several are called, so the list must not be empty.
    std::string line = *methods.begin();
    for (auto& a : arguments) line += " -> " + a;
    LogInfo(line);
  }
  for (auto* method : methods) CallHost(method, arguments);
}

// These services take ASCII only.
std::string PairJson(const TextMap& pairs) {
  // The copy drops pairs with an empty key and writes "0" for empty values: {"a": "", "": "x"}
  // becomes {"a": "0"}.
  TextMap counted;
  for (auto& [key, value] : pairs)
    if (!key.empty()) counted[key] = value.empty() ? "0" : value;
  if (counted.empty()) return R"({"test":1})";
  std::string json;
  auto escape = [&](uint32_t unit) {
    constexpr char kHex[] = "0123456789abcdef";
    json += "\\u";
    // Four digits, highest first: 0x4e2d is written as 4e2d.
    for (int shift = 12; shift >= 0; shift -= 4) json += kHex[unit >> shift & 15];
  };
  for (uint32_t c : engine::Decode(engine::WriteRecord(counted)))
    if (c <= '~')
      json += char(c);
    else if (c < 0x10000)
      escape(c);
    else {
      // Above 0xffff JSON needs a surrogate pair. 0xd7c0 is 0xd800 less 0x40, which takes off the
      // 0x10000 offset in the same step: 0x1f600 gives d83d and de00.
      escape(0xd7c0 + (c >> 10));
      escape(0xdc00 + (c & 0x3ff));
    }
  return json;
}

}  // namespace

namespace ChannelLogic {

void SendPayload(const std::string& event, const std::string& json) {
  Send(&BuildSettings::FirebaseLog, {"FirebaseMaidian", "SendEMEvent"}, {event, json});
}
void SendPayPayload(const std::string& event, const std::string& revenue, const std::string& currency,
                    const std::string& json) {
  Send(&BuildSettings::FirebaseLog, {"EMtrackIAP"}, {event, revenue, currency, json});
}
void SendShuShuEvent(const std::string& event, const TextMap& pairs) { SendPayload(event, PairJson(pairs)); }
void SendShuShuPageEvent(std::string_view page) {
  const std::string id(page), name(PageName(page));
  if (name.empty()) return LogWarning("analytics: no page " + id);
  SendShuShuEvent("page_enter",
                  {{"page_name", name}, {"page_id", id}, {"src", Utils::UI::GetTop2ActiveUIName()}});
}
void SetShuShuUserProperties(const std::string& attribute, const std::string& value,
                             const std::string& setType) {
  // "user_add" has a host method of its own that takes the bare value; the other types are passed
  // along as the first argument, with the pair as JSON.
  if (setType == "user_add")
    Send(&BuildSettings::ShuShuLog, {"SetEMUserAdd"}, {attribute, value});
  else
    Send(&BuildSettings::ShuShuLog, {"SetEMUserProperties"}, {setType, PairJson({{attribute, value}})});
}
void SetStaticShuShuSuperProperties(const std::string& attribute, const std::string& value) {
  Send(&BuildSettings::ShuShuLog, {"SetEMStaticSuperProperties"}, {PairJson({{attribute, value}})});
}

void GoogleEvent(const std::string& event, const TextMap& pairs) {
  // This event goes to the main channel as well, with the value of the first pair as the ad's
  // name. The check keeps First() from being asked of an empty map.
  if (event == "adReward_show" && !pairs.empty()) SendShuShuEvent(event, {{"ad_name", pairs.First().second}});
  Send(&BuildSettings::MaidianLog, {"HaiwaiMaidian"}, {event, PairJson(pairs)});
}
void FirebaseMaidian(const std::string& event, const TextMap& pairs) {
  Send(&BuildSettings::FirebaseLog, {"FirebaseMaidian"}, {event, PairJson(pairs)});
}
void FirebaseMaidnianPurchase(float dollars) {
  Send(&BuildSettings::FirebaseLog, {"FirebaseMaidianPurchase"},
       {"In_Purchases_Revenue", engine::ToText(dollars), "USD"});
}
void SendAdjustEvent(const std::string& event) {
  std::string token = App::State<ChannelSettings>().AdjustTokens.Get(event);
  const auto* known = std::ranges::find(kKnownTokens, event, &KnownToken::event);
  // A token from the channel's settings wins over the known ones. Channels other than iOS get the
  // Android token.
  if (token.empty() && known != std::end(kKnownTokens))
    token = OnChannel(PlatformType::IOS) ? known->ios : known->android;
  if (!token.empty()) Send(&BuildSettings::ShuShuLog, {"AdjustMaidian"}, {token});
}
void SendAdjustPayEvent(const std::string& orderId, const std::string& price,
                        const std::string& currencyCode) {
  // There is no known token to fall back on here: without "purchase" in the settings the payment
  // is not reported.
  const std::string token = App::State<ChannelSettings>().AdjustTokens.Get("purchase");
  if (!token.empty())
    Send(&BuildSettings::ShuShuLog, {"AdjustPayMaidian"}, {token, orderId, price, currencyCode});
}

}  // namespace ChannelLogic
