#pragma once
// A new folder for one test, such as a player's device that outlasts the run; it goes with the test.
#include <stdlib.h>

#include <filesystem>
#include <string>

struct DataFolder {
  std::string path;
  DataFolder() {
    char name[] = "/tmp/player-XXXXXX";
    path = mkdtemp(name);
  }
  DataFolder(const DataFolder&) = delete;
  ~DataFolder() { std::filesystem::remove_all(path); }
};
