#pragma once
// News for whoever cares, told apart by their type. Handlers hear them at the beginning of the next step:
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

// Arrives in the order fired, among everything else that was put off to the next step.
template <class T>
void Fire(T news) {
  App::Later(App::Current().Whole(), [news = std::move(news)] { EventOf<T>().Raise(news); });
}

}  // namespace engine
