/*
 * Implements the basics of a remote call: dates as text, refusals as JSON, the list of pushes to
 * send, and payload parsing that turns malformed input into a BadInput refusal.
 */
#include "localserver/call_context.h"

#include <ctime>

#include "consts.pb.h"
#include "errors.pb.h"
#include "protocol/malformed.h"

namespace localserver {

std::string DateText(int64_t unix_seconds) {
  // The clamp keeps the year at four digits, so the text has 20 characters and fits; negative
  // times become the start of 1970.
  const time_t t = std::clamp<int64_t>(unix_seconds, 0, kLatestTime);
  char text[32];
  std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%SZ", std::gmtime(&t));
  return text;
}

Refusal::Refusal(proto::errors::err code)
    : std::runtime_error("{\"code\":" + std::to_string(code) + ",\"message\":\"" + err_Name(code) + "\"}") {}

void CallContext::Push(proto::consts::GameNoticeCode code, std::string content) {
  pushes.push_back({code, std::move(content)});
}

void CallContext::ReadPayload(google::protobuf::Message& to) const {
  try {
    ReadMessage(to, payload);
  } catch (const Malformed& e) {
    engine::LogWarning("local server: malformed " + e.place);  // what clients send is never logged
    throw Refusal(proto::errors::BadInput);
  }
}

}  // namespace localserver
