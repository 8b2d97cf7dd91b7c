#pragma once
// The command line.
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/describe.h"

namespace engine {

struct Options {
  bool headless = false, help = false;
  std::optional<double> seconds;  // of game time, played as fast as the machine can
  std::string shot;               // where the last frame is saved
  std::optional<uint64_t> seed;
  std::string data;
  std::optional<uint16_t> serve;   // the port on which to run as a server
  std::string server;              // URL of a game server; empty: the embedded one
  bool imitated_card = false;      // see Window
  TextMap settings;                // from --set, by name
  int width = 750, height = 1334;  // of the picture, in pixels
};

// Parses the arguments. Throws a message for the player when one is unknown or unusable.
Options ReadOptions(const std::vector<std::string>& arguments);
std::string OptionsHelp();

// A record whose described fields can be set.
struct Settable {
  const Type& type;
  void* record;
};
// Sets fields of these records from --set. Throws a message for the player like ReadOptions.
void ApplySettings(const Options& options, const std::vector<Settable>& records);

}  // namespace engine
