#include "data/player/ad_limits.h"

#include "data/player/analytics_milestones.h"
#include "data/player/local_save.h"
#include "data/player/server_storage.h"
#include "engine/core/text.h"
#include "platform/analytics.h"
#include "util/debugger.h"
#include "util/time_help.h"

namespace {

constexpr size_t kTimesKept = 10;

// After `videos` within `window` seconds, the next one waits until the last is `pause` seconds old.
struct RateLimit {
  size_t videos;
  int64_t window, pause;
};
constexpr RateLimit kOrdinary{5, 300, 90}, kHighValue{10, 600, 60};

// Revenue of one video from which a player counts as valuable.
constexpr float kHighValueRevenue = 0.001f, kHighValueRevenueInRichCountry = 0.01f;

// A time that is not in the past comes from a wrong clock and must not block the player.
bool Within(int64_t stamp, int64_t seconds) {
  const int64_t age = Utils::TimeHelp::CurTime() - stamp;
  return stamp > 0 && age > 0 && age < seconds;
}

}  // namespace

void AdLimits::AddViewADCount() {
  auto& save = Global<LocalSave>();
  ++save->AdCount;
  WatchADComplete();
  ChannelLogic::GoogleEvent("acc_rewardvideo", {{"default", std::to_string(save->AdCount)}});
  AFMD_NewUserAdCount();
  save.Save();
}

void AdLimits::WatchADComplete() {
  auto& storage = Global<ServerStorage>();
  LongList& times = storage.StorageData->WatchADTimestampList;
  times.push_back(Utils::TimeHelp::CurTime());
  if (times.size() > kTimesKept) times.erase(times.begin(), times.end() - kTimesKept);
  storage.Count(&ServerStorageData::TodayADCount);
}

bool AdLimits::CanWatchAD() const {
  const RateLimit limit = highValueADUser ? kHighValue : kOrdinary;
  const LongList& times = Global<ServerStorage>().StorageData->WatchADTimestampList;
  if (times.size() < limit.videos || !Within(times[times.size() - limit.videos], limit.window)) return true;
  return !Within(times.back(), limit.pause);
}

bool AdLimits::CheckADUserValue(bool highValueCountry) {
  const MaiDianStorage& totals = *Global<ServerStorage>().MaiDianStorageData;
  const auto videos = int32_t(totals.AccAD);
  highValueADUser = false;
  if (totals.AccAdRevenue == 0 || videos == 0) return false;
  const double each = totals.AccAdRevenue / videos;
  highValueADUser = each >= (highValueCountry ? kHighValueRevenueInRichCountry : kHighValueRevenue);
  Utils::Debugger::Log(engine::Format("price : {0}, highValueADUser: {1}",
                                      {engine::ToText(each), highValueADUser ? "True" : "False"}));
  return highValueADUser;
}
