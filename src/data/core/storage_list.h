#pragma once
// Reads the player's storage objects from the game server. Listing throws when the server fails; a single
// object that cannot be parsed is logged and skipped, so that it does not cost the player his login.
#include <functional>
#include <string>

#include "framework/base.h"
#include "gameserver/client.h"

using StorageReader = std::function<void(const std::string& value)>;

Task<gameserver::StoragePage> ListStoragePage(std::string collection, std::string cursor);
void ReadStorageObject(const gameserver::StorageObject& object, const StorageReader& read);
Task<> ReadCollection(std::string collection, StorageReader read);  // every object, page by page
