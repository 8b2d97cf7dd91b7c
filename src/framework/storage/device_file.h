#pragma once
// Files that the game keeps on the device between runs, below the data folder.
#include <string>

// Fired when one could not be written; the player is told that the device is full.
struct DiskFull {};

// Replaces the file in one step. False, with `fault` in the log: it could not be written.
bool KeepFile(const std::string& name, const std::string& bytes, const std::string& fault);
bool KeepFileAt(const std::string& path, const std::string& bytes, const std::string& fault);  // anywhere
