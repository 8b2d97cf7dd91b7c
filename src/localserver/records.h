#pragma once
// Ready-made handlers and storage rows that just return one of the player's records. The source that uses
// them includes the record's message header.
#include "localserver/call_context.h"

namespace localserver {

template <class M>
std::string Record(CallContext& call) {
  return ToJson(call.player.Get<M>());
}

// Creates each direct sub-message of the record that is absent, because clients expect them to be present.
void FillSections(google::protobuf::Message& record);
template <class M>
std::string FullRecord(CallContext& call) {
  M record = call.player.Get<M>();
  FillSections(record);
  return ToJson(record);
}

// Lists the record as a storage object under its message name, if the player has it.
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
