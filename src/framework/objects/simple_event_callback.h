#pragma once
// Event listeners that can be removed by id, or that remove themselves by returning true.
#include <map>

#include "engine/services/events.h"
#include "framework/client_entry.h"

class SimpleEventCallbackComponent : public IGameFrameworkComponent {
 public:
  // Returns the listener's id. With isOnceClear it is removed when the callback first returns true.
  template <class T>
  int32_t RegistCallback(Owner callbackOwner, std::function<bool(const T&)> callback, bool isOnceClear) {
    const int32_t id = ++_callbackId;
    auto& event = engine::EventOf<T>();
    std::erase_if(_callbackList, [](auto& entry) { return !entry.second.owner; });
    const int handler =
        event.Add(callbackOwner, [this, id, isOnceClear, callback = std::move(callback)](auto& e) {
          if (callback(e) && isOnceClear) UnRegistCallback(id);
        });
    _callbackList[id] = {callbackOwner, [&event, handler] { event.Remove(handler); }};
    return id;
  }
  bool UnRegistCallback(int32_t registId);  // returns false for an unknown id
  DESCRIBE()

 private:
  struct Registration {
    Owner owner;
    std::function<void()> unsubscribe;
  };
  std::map<int32_t, Registration> _callbackList;
  int32_t _callbackId = 0;
};

namespace ClientEntry {
inline Ref<SimpleEventCallbackComponent> SimpleEventCallback() {
  return Find<SimpleEventCallbackComponent>();
}
}  // namespace ClientEntry
