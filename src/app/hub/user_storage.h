#pragma once
// The player's storage objects on the game server, read at login. Which key fills which record stands in
// user_storage.cpp.
#include "framework/base.h"

Task<> GetAllData();  // the collection "user"; throws when it cannot be listed
