#pragma once
// Pictures that tests save for people to look at: with SHOTS=/tmp/shots they go into that folder.
#include <cstdlib>
#include <filesystem>
#include <string>

inline bool WantsShots() { return std::getenv("SHOTS") != nullptr; }

// The path of a picture's file. Creates the folder.
inline std::string ShotFile(const std::string& name) {
  const std::filesystem::path folder = std::getenv("SHOTS");
  std::filesystem::create_directories(folder);
  return folder / (name + ".png");
}
