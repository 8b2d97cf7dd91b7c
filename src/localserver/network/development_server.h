#pragma once
// The embedded server as a program of its own (./play --serve), for development: it grants purchases without
// money and accepts test tokens, so it listens on the loopback interface only.
#include <cstdint>

#include "engine/core/app.h"
#include "framework/build_settings.h"

namespace localserver {

// Serves until the process is killed; every answer's changes are saved before it is sent. Like the game's
// loop, this one reads the clock. Throws when the tables cannot be loaded or the port is taken.
[[noreturn]] void RunDevelopmentServer(const engine::Launch& launch, const BuildSettings& build,
                                       uint16_t port);

}  // namespace localserver
