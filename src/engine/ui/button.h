#pragma once
// Buttons, and their binding to the device's back key.
#include <vector>

#include "engine/core/handlers.h"
#include "engine/ui/pointer.h"

namespace engine {

class Button : public Component, public PointerTarget {
 public:
  Handlers onClick;
  bool enabled = true;    // a disabled button still blocks the pointer
  float pressed = 0.94f;  // its scale while it is held; 1: no change. What fills the screen never shrinks

  int Wants() const override { return kPress | kClick; }
  void OnPress(const Pointer& p) override;
  void OnExit(const Pointer& p) override;
  void OnRelease(const Pointer& p) override;
  bool OnClick(const Pointer& p) override;
  void OnEnable() override;
  void OnDisable() override;

 protected:
  bool Shrinks() const;

 private:
  bool FillsScreen() const;
  void Shrink(bool on);
  Vec2 before_, shrunk_;
  bool is_shrunk_ = false;
  DESCRIBE(onClick, enabled, pressed)
};

// Add to a button's object: the back key clicks the most recently shown such button that is still visible.
// A button that fills the screen needs none, such as the shade behind a window; but what the key does on the
// ground of a whole form is up to the game.
class BackKey : public Component {
 public:
  void OnEnable() override;
  DESCRIBE()
};
// For overlays that take all touches: while one is shown, the back key does nothing.
class BlocksBackKey : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
  DESCRIBE()
};
class BackKeys {
 public:
  bool on = true;   // off: the key does nothing
  int blocked = 0;  // by so many overlays
  void Press();
  void Add(Object& button) { shown_.push_back(button); }
  void Clear() { shown_.clear(); }
  Event<> Unanswered;  // the key was pressed and no button took it

 private:
  std::vector<Ref<Object>> shown_;
};

}  // namespace engine
