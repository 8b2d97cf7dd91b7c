#pragma once
// What is tapped: buttons, and those among them that answer the device's back key.
#include <vector>

#include "engine/core/handlers.h"
#include "engine/ui/pointer.h"

namespace engine {

class Button : public Component, public PointerTarget {
 public:
  Handlers onClick;
  bool enabled = true;    // a disabled one still stops the pointer
  float pressed = 0.94f;  // how large it is drawn while a finger holds it; 1: no change

  int Wants() const override { return kPress | kClick; }
  void OnPress(const Pointer& p) override;
  void OnExit(const Pointer& p) override;
  void OnRelease(const Pointer& p) override;
  bool OnClick(const Pointer& p) override;
  void OnDisable() override;

 private:
  void Shrink(bool on);
  Vec2 before_, shrunk_;
  bool is_shrunk_ = false;
  DESCRIBE(onClick, enabled, pressed)
};

// Beside a button: the back key taps it, if it is the last one shown that can still be seen.
class BackKey : public Component {
 public:
  void OnEnable() override;
  DESCRIBE()
};
class BackKeys {
 public:
  bool on = true;  // off: the key does nothing
  void Press();
  void Add(Object& button) { shown_.push_back(button); }
  void Clear() { shown_.clear(); }
  Event<> Unanswered;  // it was pressed, and there is no such button

 private:
  std::vector<Ref<Object>> shown_;
};

}  // namespace engine
