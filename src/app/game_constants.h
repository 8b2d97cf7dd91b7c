#pragma once
// Which servers this build talks to: the game server, the address service that names it, and the operator's
// documents. What the address service answers replaces the defaults before the login.
#include <string>
#include <vector>

#include "data/main/announcements.h"
#include "framework/build_settings.h"

// Hosts and keys by kind of server. Whoever starts the game may set others before anything reads them.
struct ServerHosts {
  std::string Test = "test.example", Internal = "internal.example", Review = "review.example",
              Release = "release.example", ReleaseIOS = "release-ios.example";
  std::string Documents = "documents.example", ReviewDocuments = "review-documents.example";
  std::string Addresses = "addresses.example", InternalAddresses = "internal-addresses.example";
  std::string Regions = "regions.example";  // tells in which country a player is
  std::string ServerKey = "development";
  std::string ServiceUrl;  // "https://host:port": if set, this one server answers for all of the above
  DESCRIBE(Test, Internal, Review, Release, ReleaseIOS, Documents, ReviewDocuments, Addresses,
           InternalAddresses, Regions, ServerKey, ServiceUrl)
};

// What the address service answers.
struct ConvertHost {
  AnnouncementData announcement;
  int32_t code = 0;  // 0: the answer is valid
  std::string ip;
  int32_t port = 0;
  int32_t maintainEndTime = 0;  // Unix seconds
  int32_t minVersion = 0;       // of the client
  StringList arraign_ios;       // versions in store review
  std::string adChannel;
  bool Maintained() const;  // nobody may log in now
  DESCRIBE(announcement, code, ip, port, maintainEndTime, minVersion, arraign_ios, adChannel)
};

class GameConstants {
 public:
  static constexpr const char* LocalLoginTag = "LocalLoginTag_key";

  // The defaults of a build. Without `init` only the documents' addresses are set again.
  void InitServerInfo(PlatformType type, ServerKind server, bool init);
  void SetWeblGlUrl();                             // takes the documents from the service gateway
  void SetServer(std::string host, int32_t port);  // where the address service sends us

  std::string ServerScheme = "http", ServerHost;
  int32_t ServerPort = 57350;
  std::string PlatformUrl;  // of the address service
  std::string regionUrl;
  std::string announcementUrl, serverStateUrl, serverConstUrl;
  bool LinkServerType = false;
};
