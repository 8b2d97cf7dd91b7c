#pragma once
// Shows the main screen's pop-ups one after another, while nothing else covers it: first the notices, then
// the new functions and the tutorial get their turn, then the offers.
#include <deque>

#include "data/main/main_screen.h"
#include "framework/objects/component_base.h"

class PopUpQueue : public ComponentBase {
 public:
  // The main screen calls it in every frame in which it is on top.
  void CheckPopUI(PageType page, bool pagesLoading);
  void CheckEquipFuncOpen();  // announces what new equipment has opened, unless others are first

  void PushOpenUI(PopUI type);  // behind the other notices; once
  void ClearPopUI();            // nothing more is shown: the player is leaving for a battle
  size_t GetPopUICount() const { return waitPopUIList.size() + waitPopUIListAfter.size(); }
  DESCRIBE()

 private:
  void CpnAwake() override;
  void DelayInit();
  void ProcessPopUI(std::deque<PopUI>& queue);

  std::deque<PopUI> waitPopUIList, waitPopUIListAfter;
  int64_t last_check_ = 0;  // frame
  bool initPopUI = false;
  bool hasCheckFuncOpen = false;   // since the last notice
  const char* opening_ = nullptr;  // the screen of the last pop-up, until it has come and gone
};
