#pragma once
// Singleton bases, reached as T::Instance().
#include "framework/base.h"

// Created on first use, destroyed with the app.
template <class T>
struct ISingleton {
  static T& Instance() { return App::State<T>(); }
};

// Singleton for a component that a template puts into the scene. The first one created is the instance, even
// while inactive; after its destruction, any active one. An override of OnCreate must call this one.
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
