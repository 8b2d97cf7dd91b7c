#pragma once
// Widgets that show a hero's proficiency. Both hide themselves for a hero whom the player does not have.
#include "engine/ui/graphic.h"
#include "engine/ui/slider.h"
#include "framework/objects/component_base.h"

// The way to the next level.
class SetRolePro : public GameComponent {
 public:
  void SetData(int32_t heroId);

  Ref<engine::Label> progress;
  Ref<engine::Image> curIcon, nextIcon;
  Ref<engine::Slider> slider;
  DESCRIBE(progress, curIcon, nextIcon, slider)
};

// The pop-up after collecting from a training post.
class ReceiveProAward : public GameComponent {
 public:
  void SetData(int32_t heroId, int32_t amount);
  void OnClickClose() { Hide(); }

  Ref<engine::Label> add, proName;
  Ref<engine::Image> icon;
  DESCRIBE(add, proName, icon)
  ACTIONS(OnClickClose)
};
