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
  // It has ended. One whose text had not `passed`, since the scene has changed, is played again.
  void PlayRollingNoticeOver(bool passed = true);
  bool IsPlayingRollNotice() const { return playing_; }

 private:
  Task<> OpenRollingNotice(std::string content);

  struct PlayNoticeData {
    std::string content;
    int32_t left = 0;
  };
  std::deque<PlayNoticeData> important_, normal_;
  std::deque<PlayNoticeData>* playing_ = nullptr;  // its first notice is on screen
};

namespace Utils::UIParameter {
struct UIRollingAnnouncement {
  std::string content;  // already in the player's language
};
}  // namespace Utils::UIParameter
