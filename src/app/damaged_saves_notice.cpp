/*
 * A single endless coroutine looks at the shared list of damaged saves in each step and turns
 * whatever has gathered there into one message box.
 */
#include "app/damaged_saves_notice.h"

#include "engine/services/saved_file.h"
#include "framework/base.h"
#include "framework/message_box.h"

static Task<> Watch() {
  auto& untold = App::State<engine::DamagedSaves>().untold;
  for (;;) {
    co_await NextStep();
    if (untold.empty()) continue;
    // One lost save among several restored ones is enough for the message of loss.
    const bool restored = std::ranges::all_of(untold, &engine::DamagedSaves::Entry::restored);
    // Emptied at once, or the next step would tell of the same saves again.
    untold.clear();
    Utils::UI::OpenMsgBox({.content = restored ? "Tips_SaveRestored" : "Tips_SaveLost",
                           .language = true,
                           .onlyOK = true,
                           .mustAnswer = true});
  }
}

void TellOfDamagedSaves() { Spawn(Watch()); }
