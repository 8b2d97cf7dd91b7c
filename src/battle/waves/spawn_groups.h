#pragma once
// Turns a row of the table Waves into spawn groups: which enemies come, how many, and how often.
#include "battle/waves/spawn_info.h"

struct DRWaves;

struct SpawnGroup {
  SpawnInfo enemy;         // what every order of this group starts from
  int32_t Amount = 0;      // enemies in a batch
  int32_t CountLimit = 0;  // batches; 0: no limit
  float Interval = 0;      // seconds between batches
  float QueueParam1 = 0;
  float QueueParam2 = 0;

  int32_t CurCount = 0;  // batches so far
  int32_t Repeats = 0;   // of them, those that come once more because the wave has started over
  float curTime = 0;     // seconds since the last one; negative while the first is delayed

  float Wait() const { return Interval - curTime; }  // seconds until the next one
  bool Endless() const { return CountLimit == 0; }
  bool Exhausted() const { return Interval <= 0 || (!Endless() && CurCount >= CountLimit); }
};

// The tower's floors replace the pace of a wave's normal groups.
struct GroupPace {
  float interval_ms;
  int32_t amount;
};

// `seconds` is the wave's length, over which its experience is shared out; 0 for the last wave.
std::vector<SpawnGroup> NormalGroups(const DRWaves& wave, int32_t seconds, const GroupPace* pace = nullptr);
std::vector<SpawnGroup> EliteGroups(const DRWaves& wave);
// One of BOSSGroup (entry `pick`, or a random one when that is negative) and all of BOSSGroup2.
std::vector<SpawnGroup> BossGroups(const DRWaves& wave, int32_t pick);
