#include "data/core/overlay.h"

#include "data/core/server_connection.h"
#include "engine/core/scene.h"
#include "framework/locks/game_wait_lock.h"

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
  if (auto* lock = *Global<ServerConnection>().requestInitData ? nullptr : Find()) lock->UnLock();
}
