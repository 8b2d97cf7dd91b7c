#pragma once
// Chests open a prize wheel, and the intensifier a reel. They are queued here and opened one at a time, while
// no other pop-up is open. One leaves the queue when it has paid, so a closed game finds it again.
#include <deque>

#include "battle/battle.h"
#include "battle/drops/drop_type.h"
#include "framework/enumerations/battle.h"

class Turntables : public LastingFeature<Turntables> {
 public:
  using MarqueeType = Const::TableDefine::MarqueeType;

  struct Box {
    int32_t type = 0;  // MarqueeType
    BattleDropType dropType = BattleDropType::Unkonw;
    IntList reel{};  // of the intensifier: its seven prizes, drawn each time it opens
    // Drawn when it is opened for the first time.
    bool drawn = false;
    IntList cards{};      // that it still owes
    int32_t amount = -1;  // of gold or diamonds; -1: not drawn yet
    DESCRIBE(type, dropType, reel, drawn, cards, amount)
  };

  void PickTurnTableBox(MarqueeType type, BattleDropType dropType);  // ignored when the level is ending
  void SpinReel();                                                   // at once; ignored after the end
  void OpenNext();                                                   // the battle's slow update calls it
  size_t Waiting() const { return queue_.size() - (open_ ? 1 : 0); }

  Box* Opened() { return open_ ? &queue_.front() : nullptr; }  // null when its screen was opened by itself
  void Close();                                                // it has paid, or its screen has gone

 private:
  void Open();

  std::deque<Box> queue_;
  bool open_ = false;  // the first one is on the screen
  LASTS(queue_)
};
