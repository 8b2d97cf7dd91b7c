/*
 * Locks and unlocks the screen through a GameWaitLock that is searched once and then kept; Release
 * leaves it locked while LoginBatch is still running.
 */
#include "app/hub/overlay.h"

#include "app/hub/login_batch.h"
#include "framework/game_wait_lock.h"

namespace {

struct Found {
  Ref<GameWaitLock> lock;
};
GameWaitLock* Find() {
  auto& lock = App::State<Found>().lock;
  if (!lock) lock = App::State<engine::Scene>().interface().FindBelow<GameWaitLock>();
  return lock.Get();
}

}  // namespace

void Overlay::Lock(float spinner_after) {
  if (auto* lock = Find()) lock->Lock(spinner_after);
}
void Overlay::Release() {
  if (auto* lock = Global<LoginBatch>().Running() ? nullptr : Find()) lock->UnLock();
}
