#pragma once
// Global events, identified by their type. Listeners are called at the start of the next step:
//   struct PlayerLeveledUp { int level; };
//   EventOf<PlayerLeveledUp>().Add(this, &MyClass::OnLevel);
//   Fire(PlayerLeveledUp{7});
#include <utility>

#include "engine/core/event.h"

namespace engine {

template <class T>
Event<T>& EventOf() {
  return App::State<Event<T>>();
}

// Queued in order with everything else that was deferred to the next step.
template <class T>
void Fire(T news) {
  App::Later(App::Current().Lifetime(), [news = std::move(news)] { EventOf<T>().Raise(news); });
}

}  // namespace engine
