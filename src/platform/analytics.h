#pragma once
// What the game tells the analytics services. Test accounts send nothing.
//
//   ChannelLogic::SendShuShuEvent("login_click", {{"login_type", "Google"}});
//   ChannelLogic::SendShuShuEvent(ShuShuEvent::Recruiter_bind{code, id});   // see analytics_payloads.h
#include <string>
#include <string_view>

#include "engine/core/describe.h"
#include "engine/core/ordered_map.h"

namespace ChannelLogic {

// The main channel. An empty value is sent as "0".
void SendShuShuEvent(const std::string& event, const TextMap& pairs = {});
void SendShuShuPageEvent(std::string_view page);  // by its id: "4-1"
// How a player is described from now on: "user_set", "user_setOnce", or "user_add" with a number.
void SetShuShuUserProperties(const std::string& attribute, const std::string& value,
                             const std::string& setType);
void SetStaticShuShuSuperProperties(const std::string& attribute, const std::string& value);

// A described struct that names its event.
void SendPayload(const std::string& event, const std::string& json);
void SendPayPayload(const std::string& event, const std::string& revenue, const std::string& currency,
                    const std::string& json);
template <class Payload>
  requires requires { Payload::kEvent; }
void SendShuShuEvent(const Payload& payload) {
  SendPayload(Payload::kEvent, engine::WriteRecord(payload));
}
template <class Payload>
void SendShuShuPayEvent(const std::string& revenue, const std::string& currency, const Payload& payload) {
  SendPayPayload(Payload::kEvent, revenue, currency, engine::WriteRecord(payload));
}

// The other channels.
void GoogleEvent(const std::string& event, const TextMap& pairs = {});
void FirebaseMaidian(const std::string& event, const TextMap& pairs = {});
void FirebaseMaidnianPurchase(float dollars);
void SendAdjustEvent(const std::string& event);  // one that ChannelSettings has a token for
void SendAdjustPayEvent(const std::string& orderId, const std::string& price,
                        const std::string& currencyCode);

}  // namespace ChannelLogic
