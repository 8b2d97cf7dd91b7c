#pragma once
// Puts drops on the field. Requests are only queued here; DropItemManager creates a few of them every frame.
#include <span>

#include "battle/battle.h"
#include "battle/drops/drop_type.h"
#include "tables/parts.h"

class DropBase;

class Drops {
 public:
  // Scatters rolled drops around a point. Returns the number of pieces.
  int32_t DropItem(std::span<const ItemCount> rolled, Vec2 pos, BattleDropType type);
  void DropItem(int32_t item, Vec2 pos, BattleDropType type, int32_t param = 0);  // one, exactly there
  void BoxDropItem(int32_t drop, Vec2 pos);  // rolls a row of the table Drop
  void AddDropItemArrow(Object& target, ArrowIconType type);

  std::vector<LifeRef<DropBase>> brokenItems;  // the breakable chests on the field
  void AddBrokenItem(DropBase* chest);
  void DeleteBrokenItem(DropBase* chest);
  DropBase* GetBrokenItem(float distance) const;  // the first within reach of the hero; 0: a random one
};
