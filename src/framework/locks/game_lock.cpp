/*
 * Keeps a list of named locks and leaves the covering layer active while one is held. Update
 * counts each lock down in real time and takes out those that ran over. Callbacks belong to
 * time-outs alone; Unlock drops its locks without calling them.
 */
#include "framework/locks/game_lock.h"

#include "engine/services/events.h"

REGISTER(GameLockComponent);

void GameLockComponent::Lock(std::string flag, float lockTime, Owner callbackOwner,
                             std::function<void()> timeoutCallback) {
  _lockFlag.push_back({std::move(flag), lockTime > 0 ? lockTime : MaxWaitTime, std::move(callbackOwner),
                       std::move(timeoutCallback)});
  _lockLayer->SetActive(true);
}
void GameLockComponent::Unlock(std::string_view flag) {
  std::erase_if(_lockFlag, [&](auto& lock) { return lock.flag == flag; });
  if (_lockFlag.empty()) HideView();
}
void GameLockComponent::HideView() { _lockLayer->SetActive(false); }

void GameLockComponent::Update() {
  std::vector<LockInfo> over;  // the last taken first
  // Going from back to front, erasing an entry moves only those already visited.
  for (size_t i = _lockFlag.size(); i-- > 0;) {
    auto& lock = _lockFlag[i];
    if ((lock.waitTime -= Now().real_step) > 0) continue;
    over.push_back(std::move(lock));
    _lockFlag.erase(_lockFlag.begin() + ptrdiff_t(i));
  }
  if (over.empty()) return;
  if (_lockFlag.empty()) {  // only now has the player got through
    std::string report;
    for (auto& lock : over) report += lock.flag + " timeout\n";
    LogError(report);
    HideView();
  }
  // The callbacks run last, from a list of their own, so one that calls Lock or Unlock does not
  // disturb the loops above.
  for (auto& lock : over) {
    // Without the main screen there is nothing to play.
    if (lock.flag == "ControllerUIMain") engine::Fire(DataBroken{lock.flag + " timeout"});
    if (lock.callbackOwner && lock.callback) Guard("lock timeout", lock.callback);
  }
}
