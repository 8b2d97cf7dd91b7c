#pragma once
// Rows for calls and storage objects that only show a record of the player. For sources that include its
// message.
#include "localserver/call_context.h"

namespace localserver {

template <class M>
std::string Record(CallContext& call) {
  return ToJson(call.player.Get<M>());
}

// Makes every message that the record holds directly present, if empty: clients merge into it or read through
// it.
void FillSections(google::protobuf::Message& record);
template <class M>
std::string FullRecord(CallContext& call) {
  M record = call.player.Get<M>();
  FillSections(record);
  return ToJson(record);
}

// For calls that ask and act by an "action" in the payload, while only the asking is there.
void RefuseActs(const CallContext& call);
template <class M>
std::string AskFullRecord(CallContext& call) {
  RefuseActs(call);
  return FullRecord<M>(call);
}

// An object under the message's own name, once there is one.
template <class M>
void ListRecord(Player& player, std::vector<gameserver::StorageObject>& to) {
  const std::string name = M().GetTypeName();
  if (player.Has<M>()) to.push_back({"", name.substr(name.rfind('.') + 1), ToJson(player.Get<M>()), 1, 0});
}
template <class M>
void ListPieces(Player& player, std::vector<gameserver::StorageObject>& to) {
  for (auto& [id, piece] : player.Get<Pieces<M>>().all) to.push_back({"", id, ToJson(piece), 1, 0});
}

}  // namespace localserver
