#pragma once
// The checks with which handlers begin. Each throws a Refusal, which rolls the whole call back:
//
//   const DREvolved& step = RowOf<DREvolved>(PayloadNumber(call));
//   Require(PlayerLevel(call) >= step.Level, errors::LevelNotEnough);
#include "errors.pb.h"
#include "localserver/call_context.h"
#include "util/table.h"

namespace localserver {

namespace errors = proto::errors;

inline void Require(bool condition, errors::err otherwise = errors::BadInput) {
  if (!condition) throw Refusal(otherwise);
}

void RequireDeveloper();  // refuses unless the server was started with the GM switch

// The table row that the client names.
template <class T>
const T& RowOf(int32_t id, errors::err otherwise = errors::BadInput) {
  const Row<T> row = Utils::Table::Load<T>(id);
  Require(bool(row), otherwise);
  return *row;
}

// Payloads that are no message; anything else is BadInput.
int32_t ParseNumber(std::string_view text);  // such as the "extra" of a request
inline int32_t PayloadNumber(const CallContext& call) { return ParseNumber(call.payload); }
TextMap ParseTexts(const std::string& json);  // a flat JSON object
inline TextMap PayloadTexts(const CallContext& call) { return ParseTexts(call.payload); }

// Pushes a record wrapped as {"content": record}, the form that most push codes have.
void PushRecord(CallContext& call, proto::consts::GameNoticeCode code,
                const google::protobuf::Message& record);

}  // namespace localserver
