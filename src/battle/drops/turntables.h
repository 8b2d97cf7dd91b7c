#pragma once
// Chests open a prize wheel. They are queued here and opened one at a time, while no other pop-up is open.
#include <deque>

#include "battle/battle.h"
#include "battle/drops/drop_type.h"

class Turntables {
 public:
  using MarqueeType = Const::TableDefine::MarqueeType;

  void PickTurnTableBox(MarqueeType type, BattleDropType dropType);  // ignored when the level is ending
  void OpenNext();                                                   // the battle's slow update calls it
  size_t Waiting() const { return queue_.size(); }

 private:
  struct Box {
    MarqueeType type;
    BattleDropType dropType;
  };

  std::deque<Box> queue_;
};
