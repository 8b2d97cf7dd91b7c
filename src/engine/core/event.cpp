/*
 * Keeps an event's listeners and calls them in the order of their insertion. Removing one only
 * marks it; Prune erases marked ones and those whose owner is gone once no dispatch is running.
 * Listeners may therefore add, remove, raise the event again or destroy it while being called.
 */
#include "engine/core/event.h"

#include <algorithm>
#include <vector>

namespace engine {

struct EventBase::List {
  struct Listener {
    Owner owner;
    Key key;
    Callback call;
    bool removed = false;  // it is erased when no dispatch is under way
    bool Active() const { return !removed && owner; }
  };
  // Held by pointer so that a listener being called stays in place when an insertion makes the
  // vector grow.
  std::vector<std::unique_ptr<Listener>> listeners;
  // Counts nested dispatches; indices stay valid while it is above 0.
  int dispatches = 0;
  int last_handle = 0;

  void Prune() {
    if (dispatches == 0) std::erase_if(listeners, [](auto& l) { return !l->Active(); });
  }
};

EventBase::EventBase() : list_(std::make_shared<List>()) {}

void EventBase::Insert(Owner owner, const Key& key, Callback call) {
  auto& listeners = list_->listeners;
  // Pruning just before the vector would grow keeps dead listeners from piling up.
  if (listeners.size() == listeners.capacity()) list_->Prune();  // some events are hardly ever raised
  listeners.push_back(std::make_unique<List::Listener>(std::move(owner), key, std::move(call)));
}
int EventBase::Insert(Owner owner, Callback call) {
  const int handle = ++list_->last_handle;
  Insert(std::move(owner), {.handle = handle}, std::move(call));
  return handle;
}

bool EventBase::Contains(const Key& key) const {
  return std::ranges::any_of(list_->listeners, [&](auto& l) { return l->Active() && l->key == key; });
}
bool EventBase::Empty() const {
  return std::ranges::none_of(list_->listeners, [](auto& l) { return l->Active(); });
}

void EventBase::Erase(const Key& key) {
  for (auto& listener : list_->listeners)
    if (listener->key == key) listener->removed = true;
}
void EventBase::Remove(int handle) { Erase({.handle = handle}); }
void EventBase::Remove(const Living& owner) {
  for (auto& listener : list_->listeners)
    if (listener->owner.Is(owner)) listener->removed = true;
}
void EventBase::Clear() {
  for (auto& listener : list_->listeners) listener->removed = true;
}

void EventBase::Dispatch(const void* const* arguments) const {
  const auto list = list_;  // a listener may destroy this event
  ++list->dispatches;
  // The count is taken beforehand, so listeners added during this dispatch wait for the next.
  for (size_t i = 0, count = list->listeners.size(); i < count; ++i) {
    auto& listener = *list->listeners[i];
    if (listener.Active()) Guard("event", [&] { listener.call(arguments); });
  }
  --list->dispatches;
  // Takes effect only in the outermost dispatch.
  list->Prune();
}

}  // namespace engine
