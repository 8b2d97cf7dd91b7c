#pragma once
// News for whoever cares, told apart by their type:
//   struct PlayerLeveledUp { int level; };
//   Fire(PlayerLeveledUp{7});                                 handlers hear it at the beginning of the next
//   step EventOf<PlayerLeveledUp>().Add(this, &MyClass::OnLevel);  Has and Remove work the same way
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
