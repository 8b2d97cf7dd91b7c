#pragma once
// Small controls for templates: toggles that switch other objects, a two-state image, and a drag listener.
#include "engine/ui/graphic.h"
#include "engine/ui/toggle.h"
#include "framework/base.h"

// Shows one list of objects while it is on, and the other while it is off.
// Unused: no template of the game has it.
class LogicToggle : public engine::Toggle {
 public:
  std::vector<Ref<Object>> onShowList, offShowList;
  DESCRIBE_MORE(Toggle, onShowList, offShowList)

 private:
  void Show() override;
};

// Makes an object transparent while it is off, and fades between the two in `fadeSeconds`.
// Unused: no template of the game has it.
class UIToggleObj : public engine::Toggle {
 public:
  Ref<Object> groupCav;
  float fadeSeconds = 0;
  DESCRIBE_MORE(Toggle, groupCav, fadeSeconds)

 private:
  void Show() override;
};

// An image with a grey and a normal sprite.
class UIImageEx : public engine::Image {
 public:
  void SetStatue(bool isGray);
  std::vector<engine::Sprite> imgStatueSprite;  // grey, normal
  DESCRIBE_MORE(Image, imgStatueSprite)
};

// Raises events for the drags that begin on its object. Unused: no template of the game has it.
class UIDragComponent : public Component, public engine::PointerTarget {
 public:
  Event<engine::Pointer> onBeginDrag, onDrag, onEndDrag;
  DESCRIBE()

 private:
  int Wants() const override { return kDrag; }
  void OnDragStart(const engine::Pointer& pointer) override { onBeginDrag.Raise(pointer); }
  void OnDrag(const engine::Pointer& pointer) override { onDrag.Raise(pointer); }
  void OnDragEnd(const engine::Pointer& pointer) override { onEndDrag.Raise(pointer); }
};

// Makes the image on its object cover its parent, keeping the picture's aspect ratio.
// Unused: no template of the game has it.
class UIBackGroundScale : public Component {
 public:
  void RefreshUI();
  DESCRIBE()

 private:
  void OnStart() override { RefreshUI(); }
};
