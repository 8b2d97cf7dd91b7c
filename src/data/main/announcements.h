#pragma once
// The operator's announcement, and when it shows by itself.
#include <optional>

#include "data/core/global.h"

struct AnnouncementData {
  std::string CN, EN, JP, KR, TW;
  IntList Version;   // the lowest and the highest client version that it is for
  int32_t Type = 0;  // an AnnouncementType
  DESCRIBE(CN, EN, JP, KR, TW, Version, Type)
};

class Announcements : public Feature {
 public:
  enum AnnouncementType { ClickPop = 1, Day, EveryTime, InGameDay, InGameEveryTime };

  std::optional<AnnouncementData> CurAnnouncement;  // of the run, not of a login
  void GetAnnouncementJsonData(const std::string& json);
  std::string GetAnnouncementContent() const;  // in the player's language, else in English

  bool CheckPopNotice() const;  // whether the main screen should show it now
  bool ShownToday() const;
  void MarkShown();

 private:
  bool IsOpenNotice = false;  // it has been shown in this run
};
