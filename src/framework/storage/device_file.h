#pragma once
// Files that the game keeps on the device between runs, below the data folder.
#include <string>

#include "engine/services/saved_file.h"

// Fired when one could not be written; the player is told that the device is full.
struct DiskFull {};

// Both replace a file atomically. On failure they log `fault`, fire DiskFull and return false.
bool KeepFile(const std::string& name, const std::string& bytes, const std::string& fault);  // a cache
bool KeepFile(engine::SavedFile& file, const std::string& bytes, const std::string& fault);  // progress
