#pragma once
// Keeps the player from pressing anything while a screen is on its way: named locks, each with a time after
// which it opens by itself.
#include "framework/client_entry.h"

// Data without which the game cannot go on is missing. The player is told by a box that ends the game.
struct DataBroken {
  std::string what;
};

class GameLockComponent : public IGameFrameworkComponent {
 public:
  // One flag may be held several times. Times are real ones; 0 means MaxWaitTime. The callback tells that the
  // time ran out.
  void Lock(std::string flag, float lockTime = 0, Owner callbackOwner = {},
            std::function<void()> timeoutCallback = {});
  void Unlock(std::string_view flag);  // however often it is held
  void HideView();
  void OnInitComponent() override { HideView(); }

  float MaxWaitTime = 10;
  Ref<Object> _lockLayer;  // covers the screen and takes all touches
  DESCRIBE(MaxWaitTime, _lockLayer)

 private:
  struct LockInfo {
    std::string flag;
    float waitTime;
    Owner callbackOwner;
    std::function<void()> callback;
  };
  void Update() override;
  std::vector<LockInfo> _lockFlag;
};

namespace ClientEntry {
inline Ref<GameLockComponent> GameLock() { return Find<GameLockComponent>(); }
}  // namespace ClientEntry
