#pragma once
// A value between two limits: chosen with a finger where it has a handle, else only shown (health, progress).
#include "engine/core/handlers.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"

namespace engine {

class Slider : public Component, public PointerTarget {
 public:
  Ref<Image> bar;      // filled up to the value
  Ref<Object> handle;  // moves from end to end of this object
  bool vertical = false, enabled = true;
  bool whole = false;  // whole numbers only
  Handlers onChange;   // also when code changes the value

  float Value() const { return Limited(value); }
  float Least() const { return least; }
  float Most() const { return most; }
  float Share() const;      // of the way from the least to the most, 0 to 1
  void SetValue(float to);  // limited; no number counts as the least
  void SetSilently(float to);
  void SetRange(float from, float to);  // moves the value into it

  int Wants() const override { return handle ? kPress | kDragAtOnce : 0; }
  void OnPress(const Pointer& p) override;
  void OnDrag(const Pointer& p) override { OnPress(p); }
  void OnEnable() override { Show(); }

 private:
  float Limited(float v) const;
  void Show();
  float value = 0, least = 0, most = 1;
  DESCRIBE(value, least, most, whole, bar, handle, vertical, enabled, onChange)
};

}  // namespace engine
