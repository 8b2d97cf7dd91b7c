#pragma once
// A strip of war machines on pedestals, with the current one large in the middle and an arrow on each side.
#include "ui/framework/screen.h"

class PetStrip : public ComponentBase {
 public:
  static constexpr int32_t kEmptySlot = -1, kLockedSlot = -2;  // in place of a machine's id

  void Show(const IntList& groups, int32_t current);
  int32_t Current() const { return curr_data_idx; }
  void OnClickLeftBtn() { MoveTo(curr_data_idx - 1); }
  void OnClickRightBtn() { MoveTo(curr_data_idx + 1); }

  Event<int32_t> Moved;  // by the player; with the new index
  Ref<OSAListAdapter> hScroller;
  Ref<Object> BattleLeftBtn, BattleRightBtn;
  bool wraps = false;  // after the last comes the first
  DESCRIBE(hScroller, BattleLeftBtn, BattleRightBtn, wraps)
  ACTIONS(OnClickLeftBtn, OnClickRightBtn)

 private:
  void Update() override;
  void MoveTo(int32_t index);
  void Centre(float seconds);

  int32_t curr_data_idx = 0;
  double offset_ = 0;
  bool moves_ = false;
};
