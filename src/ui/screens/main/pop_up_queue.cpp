/*
 * Keeps two queues and opens at most one pop-up per call of CheckPopUI. DelayInit fills both from
 * the tables of notices and offers shortly after waking, and PushOpenUI can add to the first at
 * any time. Each frame's check waits until the last pop-up has gone, then serves the notices, the
 * new functions and the offers, in that order. hasCheckFuncOpen is the gate before the offers: a
 * further notice closes it, so the functions are checked again.
 */
#include "ui/screens/main/pop_up_queue.h"

#include "data/player/functions.h"
#include "data/tutorial/guide_component.h"
#include "engine/ui/stray_taps.h"
#include "framework/enumerations/sounds.h"
#include "framework/open_ui.h"
#include "framework/sound/logic_sound.h"
#include "framework/store_review.h"
#include "ui/framework/ui_display.h"
#include "ui/framework/visit.h"
#include "ui/screens/main/pop_ups.h"
#include "util/contains.h"

REGISTER(PopUpQueue);

namespace {

constexpr float kFillDelay = 0.1f;
constexpr double kPopUIInterval = 1;  // seconds from a pop-up to the next offer

void Fill(std::deque<PopUI>& queue, std::span<const PopUp> rows) {
  for (const PopUp& row : rows)
    Guard("pop-up test", [&] {
      // Each row has its own Guard, so a test that fails costs only its own pop-up.
      if (IsDue(row) && !Contains(queue, row.type)) queue.push_back(row.type);
    });
}

}  // namespace

void PopUpQueue::CpnAwake() {
  Global<MainScreen>().PushOpenUI.Add(this, &PopUpQueue::PushOpenUI);
  CallAfter(kFillDelay, [this] { DelayInit(); });
}

void PopUpQueue::DelayInit() {
  if (Utils::SDK::IsIosArrarignState()) return;
  // What was pushed during the delay is set aside, so that the table's notices come before it.
  std::deque<PopUI> pushed = std::exchange(waitPopUIList, {});
  Fill(waitPopUIList, Notices());
  for (PopUI type : pushed) PushOpenUI(type);
  Fill(waitPopUIListAfter, Offers());
  initPopUI = true;
}

void PopUpQueue::PushOpenUI(PopUI type) {
  if (!Contains(waitPopUIList, type)) waitPopUIList.push_back(type);
  // A type that is pushed leaves the offers, or it would be shown twice.
  std::erase(waitPopUIListAfter, type);
  hasCheckFuncOpen = false;
}

void PopUpQueue::ClearPopUI() {
  waitPopUIList.clear();
  initPopUI = false;
}

void PopUpQueue::CheckPopUI(PageType page, bool pagesLoading) {
  auto& main = Global<MainScreen>();
  auto& functions = Global<Functions>();
  // What closed a moment ago may open the next screen a step later.
  const bool settled = std::exchange(last_check_, Now().frame) + 1 >= Now().frame;
  // Frames 100 and then 103 mean that something covered the screen in between. The call in 103
  // only notes its frame, and the one in 104 may go on.
  if (!settled || !initPopUI || functions.UnLockFuncing() || !App::State<engine::Forms>().Loading().empty())
    return;
  if (opening_ && Utils::UI::IsOpen(opening_)) return;
  opening_ = nullptr;

  // A tutorial step may point at a tab, which does nothing until its page is there.
  if (waitPopUIList.empty() && hasCheckFuncOpen && !pagesLoading) main.Idle.Raise();
  if (main.IsGuiding()) return;
  if (!waitPopUIList.empty()) {
    ProcessPopUI(waitPopUIList);
  } else if (!hasCheckFuncOpen) {
    // As long as CheckNewFuncOpen returns true, the flag stays false and the question is asked
    // again later. The first false raises NoticesDone and lets the offers through.
    hasCheckFuncOpen = !functions.CheckNewFuncOpen();
    if (hasCheckFuncOpen) main.NoticesDone.Raise();
  } else if (!waitPopUIListAfter.empty() && page == PageType::Battle &&
             Now().game > Global<GuideComponent>().lastPopUITime + kPopUIInterval) {
    ProcessPopUI(waitPopUIListAfter);
  }
}

void PopUpQueue::ProcessPopUI(std::deque<PopUI>& queue) {
  const PopUp& popUp = PopUpOf(queue.front());
  // The entry is taken out before the attempt, so a screen that isn't registered or doesn't open
  // isn't tried again.
  queue.pop_front();
  if (!UISystemRegist::Find(popUp.screen)) return;
  engine::NoteUnasked();  // the last tap has closed another window
  Guard("pop-up", [&] { popUp.show ? popUp.show() : Utils::UI::Visit(popUp.screen); });
  // A show routine may decline, as ShowBlindBox does when muted for today. Then there is no sound
  // and no pause, and a later call takes the next entry.
  if (!Utils::UI::IsOpen(popUp.screen)) return;
  opening_ = popUp.screen;
  Utils::Sound::PlaySound(AudioIDType::PopUI);
  Global<GuideComponent>().SetPopUITime();
}

void PopUpQueue::CheckEquipFuncOpen() {
  if (!Global<MainScreen>().IsGuiding() && waitPopUIList.empty()) Global<Functions>().CheckNewFuncOpen();
}
