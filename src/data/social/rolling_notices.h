#pragma once
// Lines that roll across the top of the screen when the operator has something to say. Important ones come
// between two rounds of the others.
#include <deque>
#include <string>

#include "data/core/global.h"

namespace proto::notice {
class Notice;
}  // namespace proto::notice

class RollingNotices : public Feature {
 public:
  static constexpr int32_t MaxOnceRollNoticeCount = 20;

  void UpdateRollingNotice(const std::string& content);  // a push: the text in several languages
  void PushRollNoticeData(const proto::notice::Notice& notice);
  void RollingNoticeLoop();  // in every frame

  Event<std::string> Play;  // a round begins
  // Its text has passed, or the banner has closed.
  void PlayRollingNoticeOver() { IsPlayingRollNotice = false; }
  bool IsPlayingRollNotice = false;

 private:
  Task<> OpenRollingNotice(std::string content);

  struct PlayNoticeData {
    std::string content;
    int32_t left = 0;
  };
  std::deque<PlayNoticeData> important_, normal_;
};

namespace Utils::UIParameter {
struct UIRollingAnnouncement {
  std::string content;  // already in the player's language
};
}  // namespace Utils::UIParameter
