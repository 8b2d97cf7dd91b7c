#pragma once
// A player who pays nothing and uses only his finger. He follows the tutorial, claims what has a red dot,
// spends what he earns (player_habits.cpp says on what) and fights while he has energy. PLAYTHROUGH_TRACE=1
// prints every tap.
#include <set>

#include "game/break_record.h"
#include "game/fight_record.h"
#include "game/ledger.h"
#include "game/player_habits.h"
#include "game/whole_game.h"

class ScriptedPlayer {
 public:
  struct LevelRecord {
    int day = 0;  // of the victory
    int tries = 0;
    int32_t attack = 0;  // of the first hero, in the last try
    int64_t wall = 0;
    float wall_left = 0;
  };

  explicit ScriptedPlayer(WholeGame& game) : game_(game) {}

  // One sitting: until the energy is spent, or level `last` is won.
  void Sit(int32_t last);

  void Fight();        // the battle that runs, until he is back in the main scene
  void ActInBattle();  // takes the card or presses the button that he likes best, if there is one

  int32_t NextLevel() const;
  std::map<int32_t, LevelRecord> levels;
  std::vector<BreakRecord> breaks;
  Ledger ledger;
  std::map<int32_t, FightRecord> fights;  // by level

 private:
  // What he has tried on one open screen.
  struct Tried {
    std::set<std::string> buttons, choices, tabs;
    int swipes = 0;
    Vec2 stroke{0, 260};  // of his finger
  };

  void AnswerTheGame(bool after_start);
  void MakeRounds();
  void Browse();
  bool TrySomethingNew(const std::vector<Widget>& widgets);
  bool ScrollOn(Tried& tried);
  bool Leave(const std::vector<Widget>& widgets);
  bool GoToHeroes(const std::string& title);
  void FillLineUp();
  void SetHeroesAside();
  void FieldMachines();
  void MergeWithRivets();
  bool FightNextLevel();  // false when he lost or could not start
  void SweepWhileHeCan();

  bool GoToTab(std::string_view tab);
  void GoHome();
  bool FollowTutorial();
  void WaitForQuiet();
  bool Tap(const Widget& widget);      // true when it paid
  bool Tap(std::string_view pattern);  // false when there is no such widget in reach

  WholeGame& game_;
  std::map<int32_t, Tried> tried_;  // by the screen's serial number
  std::map<int, std::set<std::string>> tried_on_day_;
  size_t ways_out_tried_ = 0;
};
