#pragma once
// What a player gets to see in his fights: how many enemies are in view, what they do, what drops, which
// heroes deal the damage. The scripted player keeps one for each level; PrintMet() compares them with the
// tables, so that nothing is made that nobody ever meets.
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "engine/core/living.h"
#include "framework/base.h"

class ActorBase;
enum class Happening;

// Counted over all tries of one level.
struct FightRecord {
  struct Skill {
    int carriers = 0, users = 0;
  };
  struct View {
    int samples = 0, in_view = 0, near = 0;  // sums over the samples
    float InView() const { return samples ? float(in_view) / float(samples) : 0; }
    float Near() const { return samples ? float(near) / float(samples) : 0; }
  };

  View view, last_minute;
  int most_alive = 0;
  std::map<int32_t, int> enemies, kills;  // by row of Enemy: those in sight, and those who fell
  double kill_height = 0;                 // sum
  std::map<int32_t, Skill> skills;
  std::map<Happening, std::map<int32_t, int>> happened;
  std::map<int32_t, int> rules, cards;            // rows of LeveBuff, Skill
  std::set<int32_t> worn;                         // EquipmentEff: what the first hero wore in a fight
  std::map<int32_t, std::vector<double>> shares;  // of the team's damage, by hero, one for each fight
  // One for each fight.
  std::vector<int> at_wall;  // the second in which the first enemy came close to the wall
  // The longest time with hardly an enemy on the field, after the first card, and the second when it ended.
  std::vector<std::pair<int, int>> lulls;
  // One for each fight whose bosses fell: how long they stood, and how long it took until the last enemy
  // fell.
  std::vector<double> bosses_stood, after_bosses;

  int fights = 0, hit_before_last_wave = 0, heroes_fallen = 0;
  float wall_before_last_wave = 1;  // in the last try
};

// Watches the battle that runs and writes into a record. Call Look() a few times a second.
class FightWatch : public Living {
 public:
  explicit FightWatch(FightRecord& record);
  ~FightWatch();
  void Look();

 private:
  void Meet(const ActorBase& enemy);

  FightRecord& record_;
  std::set<int32_t> met_;                       // by ActorId
  std::set<std::pair<int32_t, int32_t>> used_;  // ActorId, skill
  std::vector<std::pair<int, int>> views_;      // of the last minute
  std::optional<double> boss_came_, boss_fell_, last_fell_;
  int lull_ = 0, at_wall_ = -1;
  std::pair<int, int> longest_lull_;
  bool has_card_ = false;
  std::map<int32_t, double> damage_;  // by hero, as last seen
  std::set<int32_t> fallen_;
  int second_ = -1;
  bool last_wave_ = false;
};

// A line for each level, the shares of the heroes, and what the tables hold and nobody has met.
void PrintMet(const std::map<int32_t, FightRecord>& levels);
