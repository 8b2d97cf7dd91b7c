/*
 * Turns unreadable client input and forbidden calls into Refusals, and wraps records for pushing.
 */
#include "localserver/checks.h"

#include "engine/core/text.h"
#include "framework/build_settings.h"
#include "protocol/flat_json.h"

namespace localserver {

int32_t ParseNumber(std::string_view text) {
  int32_t number = 0;
  Require(engine::Parse(text, number));
  return number;
}

TextMap ParseTexts(const std::string& json) {
  try {
    return ReadTexts(json);
  } catch (const std::exception&) {
    throw Refusal(errors::BadInput);
  }
}

void PushRecord(CallContext& call, proto::consts::GameNoticeCode code,
                const google::protobuf::Message& record) {
  // The record goes in as text, so the client gets JSON within a JSON string.
  const TextMap content{{"content", ToJson(record)}};
  call.Push(code, engine::WriteRecord(content));
}

void RequireDeveloper() { Require(engine::App::State<BuildSettings>().GM, errors::NotAllowed); }

}  // namespace localserver
