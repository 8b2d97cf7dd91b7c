#pragma once
// The player's storage objects on the game server, read at login. Which key fills which record stands in
// user_storage.cpp.
#include "framework/base.h"

// The collection "user"; both throw when it cannot be listed.
Task<> GetAllData();
Task<> ReadServerRecords();  // without what the game itself writes there
