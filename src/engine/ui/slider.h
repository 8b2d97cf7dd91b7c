#pragma once
// A slider, or without a handle a progress bar.
#include "engine/core/handlers.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"

namespace engine {

class Slider : public Component, public PointerTarget {
 public:
  Ref<Image> bar;      // filled up to the value
  Ref<Object> handle;  // moves from end to end of this object
  bool vertical = false, enabled = true;
  bool whole = false;  // integers only
  Handlers onChange;   // also when code changes the value

  float Value() const { return Limited(value); }
  float Least() const { return least; }
  float Most() const { return most; }
  float Share() const;      // the value normalised to 0 to 1
  void SetValue(float to);  // clamped; NaN counts as the minimum
  void SetSilently(float to);
  void SetRange(float from, float to);  // clamps the value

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
