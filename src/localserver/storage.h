#pragma once
// A player's storage objects: most are shown from records, a few the client writes itself.
#include "gameserver/requests.h"
#include "localserver/visit.h"

namespace localserver {

gameserver::StoragePage ListStorage(Visit& visit, const gameserver::ListRequest& request);
// All or none; refuses what is not the client's to write.
std::string WriteStorage(Visit& visit, const gameserver::WriteRequest& request);

}  // namespace localserver
