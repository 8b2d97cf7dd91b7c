#pragma once
// A toggle whose picture tells its state: the tabs of a screen, the switches for sound and music. Tabs stand
// below an object with a ToggleGroup.
#include "engine/ui/graphic.h"
#include "engine/ui/toggle.h"
#include "framework/base.h"

class UIToggleImage : public engine::Toggle {
 public:
  std::vector<engine::Sprite> bgSprite;  // off, on
  Ref<engine::Image> bgImg;              // null: its own image
  Ref<Object> reverseImg;                // shown while it is off

 private:
  void Show() override;
  DESCRIBE_MORE(Toggle, bgSprite, bgImg, reverseImg)
};
