/*
 * Queues pushed notices as important or normal and plays them one at a time. RollingNoticeLoop
 * starts a play when none is running, and PlayRollingNoticeOver ends it, which must happen before
 * the next can start. Important notices go first, even when a normal one still has plays left.
 */
#include "data/social/rolling_notices.h"

#include "engine/services/localization.h"
#include "framework/open_ui.h"
#include "notice.pb.h"
#include "protocol/messages.h"
#include "util/loading.h"

void RollingNotices::UpdateRollingNotice(const std::string& content) {
  const auto push = FromJson<proto::notice::RollNotice>(content);
  const std::string mine = engine::NameOf(App::State<engine::Localization>().Current());
  // The player's language wins if it has text, then English; with neither, the push is dropped.
  for (const std::string& language : {mine, std::string("English")})
    if (auto* notice = Find(push.lanauge_notice(), language); notice && !notice->content().empty())
      return PushRollNoticeData(*notice);
}

void RollingNotices::PushRollNoticeData(const proto::notice::Notice& notice) {
  (notice.important() ? important_ : normal_)
      .push_back({notice.content(), std::min(notice.roll_count(), MaxOnceRollNoticeCount)});
}

void RollingNotices::RollingNoticeLoop() {
  if (IsPlayingRollNotice() || Utils::IsLoading()) return;
  auto& queue = important_.empty() ? normal_ : important_;
  if (queue.empty()) return;
  // Each play is counted before it starts. A notice with 2 plays goes 2 to 1 and 1 to 0, and the
  // next pass finds 0 and removes it.
  if (queue.front().left-- <= 0) return queue.pop_front();
  playing_ = &queue;
  const std::string content = queue.front().content;
  Spawn(OpenRollingNotice(content));
  Play.Raise(content);
}

void RollingNotices::PlayRollingNoticeOver(bool passed) {
  // Cleared at once, so a second report for the same play changes nothing.
  auto* played = std::exchange(playing_, nullptr);
  // Gives back the play that the loop had counted.
  if (played && !passed) ++played->front().left;
}

Task<> RollingNotices::OpenRollingNotice(std::string content) {
  const Utils::UIParameter::UIRollingAnnouncement notice{content};
  const bool opened = co_await Utils::UI::OpenUI("UIRollingAnnouncement", notice, "Top").Opened();
  // A screen that failed to open during loading gets its play back; at other times the play is
  // used up, so a notice that cannot open does not stay in the queue forever.
  if (!opened) PlayRollingNoticeOver(!Utils::IsLoading());
}
