#pragma once
// The game as a player starts it, on one device: from the loading screen on, with the tutorial, against the
// embedded server behind a link that the test controls. It can be closed and started again, days later.
#include <optional>

#include "app/data_folder.h"
#include "engine/core/log_book.h"
#include "engine/services/localization.h"
#include "gameserver/test_link.h"

namespace engine {
class Snapshot;
}
namespace localserver {
struct CallContext;
}

// A display, in pixels.
struct Shape {
  const char* name;
  int width, height;
};
constexpr Shape kPhone{"", 540, 960}, kTallPhone{"_tall", 540, 1200}, kTablet{"_tablet", 720, 960};

class WholeGame {
 public:
  static constexpr int64_t kHour = 3600, kDay = 24 * kHour;
  static constexpr int64_t kFirstMidnight = 1'767'225'600;

  explicit WholeGame(uint64_t seed = 1, engine::Language language = engine::Language::English);
  ~WholeGame();

  enum class End { Quit, Killed };                    // a system that is short of memory gives no notice
  void Restart(int64_t at, End present = End::Quit);  // Unix seconds
  void LeaveAlone(int64_t seconds);                   // he uses another app so long
  // Starts on a copy of a device that Keep() has left.
  void TakeOver(const std::string& folder, int64_t at);
  // Starts the game again when it quits or restarts by itself.
  void Play(double seconds, double step = 0.05);
  bool Until(const std::function<bool()>& done, double seconds);  // false when the time has run out

  void GiveUpFight();  // that a start offers to continue, if there is one

  int64_t Time() const;      // Unix seconds
  int Day() const;           // 1 on the first
  std::string User() const;  // empty before the login
  bool InMainScene() const;
  bool InBattle() const;

  void OnServer(const std::function<void(localserver::CallContext&)>& how);
  // Wins the levels up to `level` without fighting, grants plenty of everything, and restarts.
  void MakeRich(int32_t level);
  void Refill();  // some of every item that has run out
  // How the client's wallet, pieces and tasks differ from the server's; empty when they agree.
  std::string Disagreement();
  void Resize(const Shape& shape);
  void Picture(const std::string& name);  // with SHOTS=/tmp/shots: /tmp/shots/name.png
  engine::Snapshot& Camera();             // draws what he sees
  void Keep(const std::string& name);     // with PLAYERS=/tmp/players: a copy of his device in that folder

  std::shared_ptr<TestLink> link;
  std::vector<engine::LogLine> complaints;  // the warnings and errors of all starts; the test clears them
  int starts = 0;

 private:
  std::string Differences();

  const uint64_t seed_;
  const engine::Language language_;  // of the device
  DataFolder device_;
  std::optional<engine::App> app_;
  Shape shape_ = kPhone;
  std::unique_ptr<engine::Snapshot> snapshot_;
};

// A number from the environment, for tests that can be asked for more.
int64_t EnvironmentOr(const char* name, int64_t usual);
