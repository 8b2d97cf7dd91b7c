#pragma once
// Small animations that templates add to widgets.
#include "framework/objects/component_base.h"

// A panel that a button opens and closes by letting it grow and shrink.
class UIShowObjByScale : public GameComponent {
 public:
  Ref<Object> Root;  // the panel
  float animTime = 0.1f;
  bool IsShow() const { return show; }
  bool OnClickObj();  // returns false while it is still moving

 private:
  bool show = false, moving_ = false;
  void CpnDisable() override;
  DESCRIBE(Root, animTime, show)
  ACTIONS(OnClickObj)
};

// Pulses, to draw the eye to a button or a text.
class UIScaleAnimation : public GameComponent {
 public:
  float minSize = 0.95f, maxSize = 1.05f;
  float speed = 1.5f;   // half pulses per second
  float hideAlpha = 1;  // how faint it is at its smallest
  void CpnEnable() override;
  DESCRIBE(minSize, maxSize, speed, hideAlpha)
};
