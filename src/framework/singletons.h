#pragma once
// Classes of which there is one, reached as T::Instance().
#include "engine/core/scene.h"
#include "framework/base.h"

// Made on first use, gone with the run.
template <class T>
struct ISingleton {
  static T& Instance() { return App::State<T>(); }
};

// A component that somebody else puts into the scene. The first one counts, also while it is inactive; once
// it has ended, another active one. An override of OnCreate calls this one.
template <class T>
class ISingletonMono : public Component {
 public:
  static Ref<T> Instance() {
    if (!App::Running()) return {};
    auto& kept = App::State<Kept>().one;
    if (!kept) kept = App::State<engine::Scene>().FindFirst<T>();
    return kept;
  }
  void OnCreate() override {
    if (auto& kept = App::State<Kept>().one; !kept) kept = static_cast<T*>(this);
  }

 private:
  struct Kept {
    Ref<T> one;
  };
};
