#pragma once
// What holds in all phases of the game, from the launch to the end of the run:
// StandaloneGame::Instance().countryCode. The switches of the build stand in framework/build_settings.h.
#include <limits>
#include <optional>
#include <string>

#include "app/game_constants.h"
#include "framework/loading/scene_change.h"
#include "framework/singletons.h"
#include "framework/store_review.h"
#include "platform/native_bridge.h"

class StandaloneGame : public Living, public ISingleton<StandaloneGame> {
 public:
  void Start();
  void Init();  // at the launch: chooses the servers of this build and asks where to log in

  // What the address service answers; the game server is set by it. A good answer is kept for the run. Empty:
  // there was none, or a refusal; the next call asks again.
  Task<std::optional<ConvertHost>> GetServerAddress();

  void BeginAntiAddiction();  // on the one channel that has this check
  bool IsAntiAddictionCheck() const { return anti_addiction_begun_ || !OnChannel(PlatformType::Tap); }

  int64_t gamePlayTime() const { return int64_t(Now().real); }  // seconds since the start
  bool IsInitGame = false;                                      // the main scene has been entered
  std::string countryCode;                                      // "JP"; empty as long as nobody knows
  bool highValueCountry() const;                                // where advertisements pay well
  int32_t serverVersion = std::numeric_limits<int32_t>::max();  // the least client that may log in

  // ---- Unused: nothing in the game calls these
  // The operator's documents. The constants are cached once they have arrived; nullopt when they cannot be
  // had.
  Task<> GetNoticeData();
  Task<std::optional<std::string>> Get_serverConstUrl();

 private:
  void BackKey();  // when no pop-up's button answers it

  std::optional<ConvertHost> address_;
  std::optional<std::string> server_constants_;
  bool anti_addiction_begun_ = false;
  double left_tip_ = -10;  // when the player was told how to leave, in game time
};
