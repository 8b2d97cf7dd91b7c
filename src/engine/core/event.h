#pragma once
// An event with any number of listeners. Each listener has an owner and is removed when that ends.
#include <cstring>
#include <functional>
#include <memory>
#include <utility>

#include "engine/async/task.h"
#include "engine/core/app.h"

namespace engine {

// The listener list of an Event, without the argument types, so that it is compiled only once.
class EventBase {
 public:
  void Remove(int handle);
  void Remove(const Living& owner);  // all its listeners
  void Clear();
  bool Empty() const;

 protected:
  // Identifies a listener: by object and method, or by handle.
  struct Key {
    const void* object = nullptr;
    char method[16] = {};
    int handle = 0;
    bool operator==(const Key&) const = default;
  };
  using Callback = std::function<void(const void* const* arguments)>;

  EventBase();
  template <class M>
  static Key KeyOf(const void* object, M method) {
    static_assert(sizeof method == sizeof(Key::method));
    Key key{.object = object};
    std::memcpy(key.method, &method, sizeof method);
    return key;
  }
  void Insert(Owner owner, const Key& key, Callback call);
  int Insert(Owner owner, Callback call);
  bool Contains(const Key& key) const;
  void Erase(const Key& key);
  void Dispatch(const void* const* arguments) const;

 private:
  struct List;
  std::shared_ptr<List> list_;
};

template <class... Args>
class Event : public EventBase {
 public:
  // Adds a method, which takes all of the arguments or none. Adding it again does nothing.
  template <class T, class C, class R, class... P>
  void Add(T* object, R (C::*method)(P...)) {
    if (Has(object, method)) return;
    Insert(Owner(*object), KeyOf(object, method), Erased([object, method](const Args&... a) {
             if constexpr (sizeof...(P) == 0)
               return (object->*method)();
             else
               return (object->*method)(a...);
           }));
  }
  // Adds any callable. Returns a handle for Remove.
  template <class F>
  int Add(Owner owner, F call) {
    return Insert(std::move(owner), Erased(std::move(call)));
  }
  template <class T, class M>
  bool Has(T* object, M method) const {
    return Contains(KeyOf(object, method));
  }
  using EventBase::Remove;
  template <class T, class M>
  void Remove(T* object, M method) {
    Erase(KeyOf(object, method));
  }

  // Calls the listeners in the order of adding, and logs what they throw. A listener added meanwhile waits
  // for the next time; a removed one is not called any more.
  void Raise(const Args&... args) const {
    const void* const arguments[] = {std::addressof(args)..., nullptr};
    Dispatch(arguments);
  }

 private:
  template <class F>
  static Callback Erased(F call) {
    return [call = std::move(call)](const void* const* arguments) mutable {
      Invoke(call, arguments, std::index_sequence_for<Args...>());
    };
  }
  // The result is dropped: a listener may be a coroutine, whose exceptions are then logged.
  template <class F, size_t... I>
  static void Invoke(F& call, [[maybe_unused]] const void* const* arguments, std::index_sequence<I...>) {
    (void)call(*static_cast<std::remove_reference_t<const Args&>*>(const_cast<void*>(arguments[I]))...);
  }
};

}  // namespace engine
