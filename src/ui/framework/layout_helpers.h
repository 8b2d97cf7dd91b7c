#pragma once
// Components that keep a rectangle in step with others or with the device's screen.
#include "engine/ui/graphic.h"
#include "framework/objects/component_base.h"

// Sizes an image to a label plus a margin. Unused: no template of the game has it.
class SyncImageTextSize : public ComponentBase {
 public:
  void SyncSize();
  Ref<engine::Image> image;
  Ref<engine::Label> text;
  float offsetSize = 10;
  DESCRIBE(image, text, offsetSize)

 private:
  void Update() override { SyncSize(); }
};

ENUM(SyncLayoutType, Horizontal, Vertical, Both);

// Gives `selfTf` the width or height of `syncTarget`, or the summed height of `syncTargets`.
// Unused: no template of the game has it.
class SyncLayoutGroup : public ComponentBase {
 public:
  void SyncLayout();
  SyncLayoutType type = SyncLayoutType::Horizontal;
  Ref<Object> selfTf, syncTarget;
  std::vector<Ref<Object>> syncTargets;
  bool AutoGet = false;  // syncTargets are its children
  float Spacing = 0;     // added for each of syncTargets
  float offset = 0;      // added to a vertical result
  DESCRIBE(type, selfTf, syncTarget, syncTargets, AutoGet, Spacing, offset)

 private:
  void Update() override;
};

// Moves its object down, once, by half the height of the screen's unsafe top edge.
// Unused: no template of the game has it.
class SafeAreaAdapter : public GameComponent {
  void CpnAwake() override;
  DESCRIBE()
};

// Enlarges a window on displays that are wider than a phone's, as far as there is room. What lies in it grows
// along, so windows within it stay as they are. A window whose list has few rows is as much shorter, unless
// it has tabs, whose pages would make it jump.
class TabletWindow : public Component {
 public:
  void Fit();

 private:
  void OnEnable() override;
  void Update() override;
  void Shorten();
  bool has_tabs_ = false, is_new_ = false;
  float shorter_ = 0;
  DESCRIBE()
};

// Keeps a box collider the size of its object's rectangle, for picking (util/scene_search.h).
// Unused: no template of the game has it.
class UIBox2dCollider : public ComponentBase {
  void CpnAwake() override;
  void Update() override;
  DESCRIBE()
};

namespace Utils::UI {
bool Overlaps(const Object& a, const Object& b);  // their rectangles
// Moves a pop-up that sticks out back onto the screen. Unused: nothing in the game calls it.
void ScreenAdapt(Object& panel);
}  // namespace Utils::UI
