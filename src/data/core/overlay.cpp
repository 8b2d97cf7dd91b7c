#include "data/core/overlay.h"

#include "data/core/server_connection.h"
#include "engine/core/scene.h"
#include "framework/locks/game_wait_lock.h"

struct Overlay::Hold {
  float spinner_after;
  double until;
  bool in_fight;
};

namespace {

struct Holds {
  std::vector<std::weak_ptr<const Overlay::Hold>> all;
  Ref<GameWaitLock> lock;
};

// The first one that covers the present place, or null.
std::shared_ptr<const Overlay::Hold> Shown(const Holds& holds) {
  const auto& server = Global<ServerConnection>();
  if (server.disconnected) return nullptr;
  for (const auto& each : holds.all)
    if (auto hold = each.lock(); hold && hold->in_fight == server.inFight && Now().real < hold->until)
      return hold;
  return nullptr;
}

}  // namespace

Overlay::Overlay(float spinner_after, double at_most)
    : hold_(std::make_shared<Hold>(spinner_after, Now().real + at_most, Global<ServerConnection>().inFight)) {
  App::State<Holds>().all.push_back(hold_);
  Update();
}

void Overlay::Update() {
  auto& holds = App::State<Holds>();
  std::erase_if(holds.all, [](const auto& hold) { return hold.expired(); });
  if (!holds.lock) holds.lock = App::State<engine::Scene>().interface().FindBelow<GameWaitLock>();
  if (!holds.lock) return;
  if (const auto hold = Shown(holds))
    holds.lock->Lock(hold->spinner_after);
  else
    holds.lock->UnLock();
}
