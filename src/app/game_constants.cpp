/*
 * Builds the addresses that the rest of the game reads from GameConstants, out of the hosts in
 * ServerHosts, the platform and the kind of server. InitServerInfo lays down the defaults, and
 * SetServer or SetWeblGlUrl may later replace a part of them. The hosts must therefore be set
 * before InitServerInfo runs, as the finished strings do not follow later changes.
 */
#include "app/game_constants.h"

#include "framework/base.h"
#include "platform/channel_logic.h"
#include "util/debugger.h"

// An end time of 0 lies in the past and so means no maintenance. At the very second of the end,
// logging in is open again.
bool ConvertHost::Maintained() const { return maintainEndTime > Now().unix_ms / 1000; }

void GameConstants::InitServerInfo(PlatformType type, ServerKind server, bool init) {
  const auto& hosts = App::State<ServerHosts>();
  const bool ios = type == PlatformType::IOS;
  const std::string test_service = "http://" + hosts.Test + ":9003/server/address";
  const std::string service = "http://" + hosts.Addresses + ":3010/server/address";
  if (init) {
    switch (server) {
      case ServerKind::Test:
        ServerHost = hosts.Test;
        ServerPort = 7350;
        PlatformUrl = test_service;
        break;
      case ServerKind::Internal:
        ServerHost = hosts.Internal;
        ServerPort = 7350;
        PlatformUrl = "http://" + hosts.InternalAddresses + ":3010/server/address";
        break;
      case ServerKind::Review:
        ServerHost = hosts.Review;
        ServerPort = ios ? 37350 : 27350;
        PlatformUrl = service;
        break;
      case ServerKind::Release:
        ServerHost = ios ? hosts.ReleaseIOS : hosts.Release;
        ServerPort = ios ? 17350 : 5002;
        PlatformUrl = service;
        break;
      // An unlisted kind keeps the game server's host and port as they stand.
      default:
        PlatformUrl = test_service;
    }
  }

  // The test host's documents remain for the test server, for the internal one on iOS and for the
  // review one elsewhere.
  std::string base = "http://" + hosts.Test + ":11003/c/";
  if (server == ServerKind::Release || (server == ServerKind::Internal && !ios))
    base = "http://" + hosts.Documents + ":58080/";
  else if (server == ServerKind::Review && ios)
    base = "http://" + hosts.ReviewDocuments + ":58080/";
  std::string regions = "http://" + hosts.Regions;
  if (!hosts.ServiceUrl.empty()) {
    ServerScheme = hosts.ServiceUrl.substr(0, hosts.ServiceUrl.find(':'));
    PlatformUrl = hosts.ServiceUrl + "/server/address";
    base = hosts.ServiceUrl + "/";
    regions = hosts.ServiceUrl;
  }
  regionUrl = regions + "/json/?fields=66842623&lang=en";
  // iOS has its own announcements and server state, as in "announcementIos.json", but shares
  // serverConst.json with the others.
  const std::string ending = ios ? "Ios.json" : ".json";
  announcementUrl = base + "announcement" + ending;
  serverStateUrl = base + "serverState" + ending;
  serverConstUrl = base + "serverConst.json";
  LogInfo("Server : " + ServerHost);
}

// The scheme and the address service stay as they were.
void GameConstants::SetServer(std::string host, int32_t port) {
  ServerHost = std::move(host);
  ServerPort = port;
  Utils::Debugger::Log("Set Server : " + ServerHost + " " + std::to_string(port));
}

void GameConstants::SetWeblGlUrl() {
  // The file names are appended directly, so this base has to end in a slash.
  const std::string base = ChannelLogic::GetGMUrl();
  announcementUrl = base + "announcement.json";
  serverStateUrl = base + "serverState.json";
  serverConstUrl = base + "serverConst.json";
}
