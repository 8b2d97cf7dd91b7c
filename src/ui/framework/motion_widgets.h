#pragma once
// Small movements that templates add to what is there.
#include "framework/objects/component_base.h"

// A panel that a button opens and closes by letting it grow and shrink.
class UIShowObjByScale : public GameComponent {
 public:
  Ref<Object> Root;  // the panel
  float animTime = 0.1f;
  bool IsShow() const { return show; }
  bool OnClickObj();  // false: it is still moving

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
  float speed = 1.5f;   // ways from one to the other in a second
  float hideAlpha = 1;  // how faint it is at its smallest
  void CpnEnable() override;
  DESCRIBE(minSize, maxSize, speed, hideAlpha)
};
