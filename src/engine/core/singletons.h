#pragma once
// One instance of each class that is asked for: the singletons of a run (App::State), of the player's data or
// of a battle. They are created on first use and destroyed in reverse order.
#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/living.h"

namespace engine {

class Singletons {
 public:
  explicit Singletons(const char* name) : name_(name) {}  // its own, for error messages
  ~Singletons() { Clear(); }
  Singletons(const Singletons&) = delete;

  template <class T>
  T& Get() {
    const size_t index = IndexOf<T>();
    if (index < made_.size() && made_[index]) return *static_cast<T*>(made_[index]);
    return *static_cast<T*>(Make(index, typeid(T), [] {
      T* t = new T;
      Box box{t, nullptr, [](void* p) { delete static_cast<T*>(p); }};
      if constexpr (std::is_base_of_v<Living, T>) box.living = t;
      if constexpr (requires { t->Start(); }) box.start = [](void* p) { static_cast<T*>(p)->Start(); };
      return box;
    }));
  }
  template <class T>
  bool Has() const {  // does not create it
    const size_t index = IndexOf<T>();
    return index < made_.size() && made_[index];
  }
  void Clear();
  template <class F>
  void EachLiving(F f) {
    for (size_t i = 0; i < order_.size(); ++i)
      if (order_[i].living) f(*order_[i].living);
  }

 private:
  struct Box {
    void* object;
    Living* living;
    void (*drop)(void*);
    void (*start)(void*) = nullptr;
    size_t index = 0;
  };
  template <class T>
  static size_t IndexOf() {
    static const size_t index = NextIndex();
    return index;
  }
  static size_t NextIndex();
  void* Make(size_t index, const std::type_info& type, Box (*make)());

  const char* const name_;
  std::vector<void*> made_;  // indexed by class
  std::vector<Box> order_;   // in the order of construction
  std::vector<size_t> making_;
  bool closed_ = false;
};

}  // namespace engine
