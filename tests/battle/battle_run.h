#pragma once
// A logged-in player in a real battle against the embedded server.
//
//   BattleRun run;
//   run.Start({.heroes = {kIceDragon}, .waves = false});
//   Enemy& dummy = run.Dummy({0, 6});  // stands still, with a million hit points
//   run.Play(5);
//   EXPECT_LT(dummy.Hp, BattleRun::kDummyHp);
//   run.Picture("ice");  // with SHOTS=/tmp/shots: /tmp/shots/ice.png
//
// A test fails when the game logs an error, unless it sets `errors_expected`. LOUD=1 prints the whole log.
#include <functional>

#include "app/player_run.h"
#include "battle/battle.h"

class Enemy;
namespace engine {
class Snapshot;
}

inline constexpr int32_t kFireBird = 501001, kIceDragon = 501002, kThunderStrike = 501003;  // roles
inline constexpr int32_t kGrunt = 1001, kFlyer = 1005;                                      // enemies

struct BattleSetup {
  int32_t level = 1;
  IntList heroes = {};  // role ids, the leader first; none: the player's own line-up
  IntList terms = {};   // level buffs
  bool waves = true;    // false: no enemies come, the hero gains no experience and the level never passes
  bool screen = false;  // opens the battle screen, whose pop-ups pause the fight until they are answered
};

struct BattleRun : PlayerRun, Living {
  static constexpr int64_t kDummyHp = 1'000'000;
  bool errors_expected = false;

  // With a data folder, a later run finds the save and the server's records of this one.
  explicit BattleRun(const std::string& data = "");
  ~BattleRun();

  // These return when the heroes are armed. Start opens the level and grants its energy first.
  void Start(const BattleSetup& setup = {});
  void Continue(const BattleSetup& setup = {});                     // the saved fight
  void StartUnasked(int32_t level, const BattleSetup& setup = {});  // for modes that the server would refuse
  void StartBy(const std::function<void()>& enter, const BattleSetup& setup);  // such as a screen's button
  void Leave();                                                                // back to the main scene

  void Frame();
  void Play(double seconds);                                      // real time, in frames of the game
  bool Until(const std::function<bool()>& done, double seconds);  // false when the time has run out

  Enemy& Spawn(int32_t id, Vec2 at);                                  // as its row says
  Enemy& Dummy(Vec2 at, int64_t hp = kDummyHp, int32_t id = kGrunt);  // does not walk
  void Take(int32_t card);                                            // a row of the table Skill
  bool takes_cards = false;  // without a screen: takes the first offered card at every level-up

  void Picture(const std::string& name);  // as large as the screen
  // A table row, to be changed for this run: run.Edit<DRWaves>(101).EnemyMax = 5.
  template <class T>
  static T& Edit(int32_t id) {
    return const_cast<T&>(*Utils::Table::Load<T>(id));
  }
  static void EqualHeroes();  // without the factor that evens out how much each is worth in a team

 private:
  Task<> ChangeScene(std::string art, std::string logic, bool battle);
  void AwaitHeroes();

  BattleSetup setup_;
  int32_t level_ups_ = 0;
  int64_t second_ = 0;  // of the last check whether the level is won
  std::unique_ptr<engine::Snapshot> snapshot_;
  Vec2 pictured_;  // the snapshot's size
};
