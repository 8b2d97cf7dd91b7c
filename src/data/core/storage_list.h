#pragma once
// Reads the player's storage objects from the game server. Both functions throw when the server cannot list
// them.
#include <functional>
#include <string>

#include "framework/base.h"
#include "gameserver/client.h"

Task<gameserver::StoragePage> ListStoragePage(std::string collection, std::string cursor);

// Hands every object of a collection to `take`, page by page. An object on which `take` throws is logged and
// skipped.
Task<> ReadCollection(std::string collection, std::function<void(const std::string& value)> take);
