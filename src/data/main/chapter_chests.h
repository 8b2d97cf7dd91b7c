#pragma once
// The three chests of each normal level, and which of them the player has reached and claimed.
#include <vector>

#include "data/levels/level_rules.h"
#include "engine/core/ordered_map.h"

struct ChapterBoxData {
  enum class State { Lock, Unlock, Received };
  State state = State::Lock;
  Row<DRLevel> LevelTable{};
  int32_t Index = 0;      // 0 to 2
  int32_t passValue = 0;  // its goal: a wave, kills, bosses or seconds
  IntMap Reward;
};

std::vector<ChapterBoxData> ChestsOf(Row<DRLevel> level);  // empty for a level with fewer than three goals
std::vector<ChapterBoxData> AllChests();                   // in the order that Levels::RealBoxIndex counts

// Whether the chest's goal has been met. The server decides that at the end of each run.
inline bool IsFinish(const ChapterBoxData& chest) { return chest.state != ChapterBoxData::State::Lock; }

int32_t ChestsReached(int32_t level);
bool IsAllReceive(int32_t level);                                            // all three are claimed
bool HasUnclaimedChest(int32_t fromLevel = 1, int32_t toLevel = INT32_MAX);  // both included
int32_t SweepLevel();  // the highest level with three reached chests; 0: none
