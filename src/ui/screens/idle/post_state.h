#pragma once
// A post as the idle screens show it, read from the server's last answer.
#include <string>

#include "data/idle/placement_rules.h"

struct PostState {
  bool open = false;  // an expired post stays open until it has been emptied
  int32_t hero = 0;
  int64_t beginTime = 0, expireTime = 0;
  int32_t proficiency = 0;  // what waits in a training post
  IntMap items;             // what waits in the institute
  bool HasReward() const { return proficiency > 0 || !items.empty(); }
};

PostState PostStateOf(const DRIdlePlacement& row);
int64_t NextOutput(const DRIdlePlacement& row);  // of a post at work, in Unix seconds; else 0
IntList WorkingHeroes();                         // at posts of both kinds
bool IsTraining(const DRIdlePlacement& row);
std::string PlacementCapText(const DRIdlePlacement& row);  // "At most 8 h"; for money "12 h, income +100%"
std::string HourlyText(const HourlyIncome& income);        // its amount: "4.5"
