#pragma once
// The operator's documents: what is announced, which servers stand, and which clients may still play.
#include <optional>

#include "app/game_constants.h"
#include "data/core/global.h"

struct ServerStateData {
  std::string Ip;
  int32_t Port = 0;
  IntList Version;  // client versions, from and to
  int32_t MaintainEndTime = 0;
  DESCRIBE(Ip, Port, Version, MaintainEndTime)
};

class Announcements : public Feature {
 public:
  enum AnnouncementType { ClickPop = 1, Day, EveryTime, InGameDay, InGameEveryTime };

  std::optional<AnnouncementData> CurAnnouncement;  // of the run, not of a login
  void GetAnnouncementJsonData(const std::string& json);
  std::string GetAnnouncementContent() const;  // in the player's language
};

// Of several entries for this client version the last counts.
bool CheckVersion(const IntList& version);
std::optional<ServerStateData> GetServerStateData(const std::string& json);
// The lowest client version that may play; without an answer the highest number there is.
int32_t GetServerConstData(const std::string& json);
