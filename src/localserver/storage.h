#pragma once
// A player's storage objects: most are shown from records, a few the client writes itself.
#include "gameserver/requests.h"
#include "localserver/call_context.h"

namespace localserver {

gameserver::StoragePage ListStorage(CallContext& call, const gameserver::ListRequest& request);
// All or none; refuses what is not the client's to write.
std::string WriteStorage(CallContext& call, const gameserver::WriteRequest& request);
// An object that the client has written; empty if there is none.
std::string ClientObject(CallContext& call, const std::string& key);

}  // namespace localserver
