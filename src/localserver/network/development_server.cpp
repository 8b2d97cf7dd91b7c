/*
 * Runs the server as a program of its own. It prepares the app, the tables, the server, the
 * gateway and the HTTP listener in this order, then alternates between advancing the app's time
 * and serving requests.
 */
#include "localserver/network/development_server.h"

#include <algorithm>

#include "app/game_constants.h"
#include "engine/core/content.h"
#include "engine/host/device.h"
#include "localserver/network/gateway.h"
#include "localserver/server.h"
#include "tables/load.h"

namespace localserver {

void RunDevelopmentServer(const engine::Launch& launch, const BuildSettings& build, uint16_t port) {
  constexpr int kLongestWaitMs = 50;
  constexpr double kLongestStep = 1;

  engine::App app(launch);
  engine::App::State<BuildSettings>() = build;
  if (!LoadAllTables()) throw std::runtime_error("The tables cannot be loaded.");
  engine::RemoveHalfWritten();
  Server server(engine::DataPath("server"), true);
  Gateway gateway(server, engine::App::State<ServerHosts>().ServerKey);
  HttpServer http(port, [&](const HttpServer::Request& request) { return gateway.Handle(request); });
  engine::LogInfo("Serving on http://127.0.0.1:" + std::to_string(port));
  for (double last = engine::MachineSeconds();;) {
    // A step lasts at most one second, and PassBy gets the rest of a longer gap: after 5 seconds,
    // PassBy is given 4 and Step 1.
    const double now = engine::MachineSeconds(), step = std::min(now - last, kLongestStep);
    app.PassBy(now - last - step);  // the machine has slept
    app.Step(step);
    last = now;
    // The short wait keeps the app stepping while no request comes.
    http.Run(engine::Now().real, kLongestWaitMs);
  }
}

}  // namespace localserver
