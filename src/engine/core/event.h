#pragma once
// Something happened, and others want to know. Handlers belong to an owner and end with it.
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/async/task.h"
#include "engine/core/app.h"

namespace engine {

template <class... Args>
class Event {
 public:
  // A method is known by object and name: adding it twice is once. It may do without the arguments.
  template <class T, class C, class R, class... P>
  void Add(T* object, R (C::*method)(P...)) {
    if (Has(object, method)) return;
    Enter(Owner(*object), Id(object, method), [object, method](const Args&... a) {
      if constexpr (sizeof...(P) == 0)
        return (object->*method)();
      else
        return (object->*method)(a...);
    });
  }
  template <class T, class M>
  bool Has(T* object, M method) const {
    for (auto& h : list_->all)
      if (h->on && h->owner && h->id == Id(object, method)) return true;
    return false;
  }
  template <class T, class M>
  void Remove(T* object, M method) {
    RemoveIf([id = Id(object, method)](Handler& h) { return h.id == id; });
  }
  // Anything else goes by the number that Add answers.
  template <class F>
  int Add(Owner owner, F call) {
    Key key{};
    key.number = ++last_;
    Enter(std::move(owner), key, std::move(call));
    return last_;
  }
  void Remove(int number) {
    RemoveIf([number](Handler& h) { return h.id.number == number; });
  }
  void Remove(const Living& owner) {
    RemoveIf([&](Handler& h) { return h.owner.Is(owner); });
  }
  void Clear() {
    RemoveIf([](Handler&) { return true; });
  }
  bool Empty() const {
    return std::none_of(list_->all.begin(), list_->all.end(), [](auto& h) { return h->on && h->owner; });
  }

  // Handlers added meanwhile wait for the next time; removed ones are not called any more.
  void Raise(const Args&... args) const {
    auto list = list_;  // a handler may end this event
    ++list->raising;
    for (size_t i = 0, n = list->all.size(); i < n; ++i) {
      auto h = list->all[i];  // a handler may remove itself, or add others and so move the list
      if (h->on && h->owner) Guard("event", [&] { h->call(args...); });
    }
    if (--list->raising == 0) std::erase_if(list->all, [](auto& h) { return !h->on || !h->owner; });
  }

 private:
  struct Key {
    const void* object;
    char method[16];
    int number;
    bool operator==(const Key& o) const {
      return object == o.object && number == o.number && !std::memcmp(method, o.method, sizeof method);
    }
  };
  struct Handler {
    Owner owner;
    Key id;
    std::function<void(const Args&...)> call;
    bool on = true;
  };
  struct List {
    std::vector<std::shared_ptr<Handler>> all;
    int raising = 0;
  };

  template <class T, class M>
  static Key Id(T* object, M method) {
    static_assert(sizeof method == 16);
    Key k{};
    k.object = object;
    std::memcpy(k.method, &method, sizeof method);
    return k;
  }
  template <class F>
  void Enter(Owner owner, Key id, F call) {
    list_->all.push_back(std::make_shared<Handler>(std::move(owner), id, [call](const Args&... a) mutable {
      if constexpr (std::is_void_v<decltype(call(a...))>)
        call(a...);
      else
        (void)call(a...);  // a handler may be a coroutine; what escapes it is logged
    }));
  }
  template <class F>
  void RemoveIf(F f) {
    for (auto& h : list_->all)
      if (f(*h)) h->on = false;
  }
  std::shared_ptr<List> list_ = std::make_shared<List>();
  int last_ = 0;
};

}  // namespace engine
