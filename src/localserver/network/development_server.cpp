#include "localserver/network/development_server.h"

#include <chrono>

#include "app/game_constants.h"
#include "engine/core/content.h"
#include "localserver/network/gateway.h"
#include "localserver/server.h"
#include "tables/load.h"

namespace localserver {

void RunDevelopmentServer(const engine::Launch& launch, const BuildSettings& build, uint16_t port) {
  constexpr int kLongestWaitMs = 50;
  using Clock = std::chrono::steady_clock;

  engine::App app(launch);
  engine::App::State<BuildSettings>() = build;
  if (!LoadAllTables()) throw std::runtime_error("The tables cannot be loaded.");
  engine::RemoveHalfWritten();
  Server server(engine::DataPath("server"), true);
  Gateway gateway(server, engine::App::State<ServerHosts>().ServerKey);
  HttpServer http(port, [&](const HttpServer::Request& request) { return gateway.Handle(request); });
  engine::LogInfo("Serving on http://127.0.0.1:" + std::to_string(port));
  for (const auto start = Clock::now();;) {
    app.Step(std::chrono::duration<double>(Clock::now() - start).count() - engine::Now().real);
    http.Run(engine::Now().real, kLongestWaitMs);
  }
}

}  // namespace localserver
