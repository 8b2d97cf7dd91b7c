#pragma once
// The carousel that selects the level. It shows one card, and slides to a neighbour when an arrow is pressed
// or held or the card is dragged. Levels whose chests are all claimed can be skipped.
#include "engine/render/animated.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"
#include "engine/ui/toggle.h"
#include "framework/action.h"
#include "framework/objects/component_base.h"

class ChapterSelectItem : public Component {
 public:
  void UpdateData(int32_t level);
  void SetX(float x);
  void Move(float x, float seconds);

  Ref<engine::Image> Icon, Reflection;
  Ref<Object> LockObj;
  DESCRIBE(Icon, Reflection, LockObj)
};

// Reports horizontal drags over the cards.
class ChapterSelectDrag : public Component, public engine::PointerTarget {
 public:
  Action<> xMove, upCallback;
  float xOffset = 0;  // since the drag began
  DESCRIBE()

 private:
  int Wants() const override { return kDrag; }
  void OnDragStart(const engine::Pointer&) override { xOffset = 0; }
  void OnDrag(const engine::Pointer& pointer) override;
  void OnDragEnd(const engine::Pointer&) override;
};

class ChapterSelect : public GameComponent {
 public:
  enum Side { kLower = -1, kHigher = 1 };

  // The callback runs now, and whenever the selection or the player's progress has changed.
  void InitLevelData(Action<> callBack);

  void OnClickLeft() { Press(kLower); }
  void OnClickRight() { Press(kHigher); }
  void OnLongCLickLeft() { Hold(kLower); }
  void OnLongClickRight() { Hold(kHigher); }
  void OnLongClickUp() { longClickMoveTime = moveTime; }
  void OnTogglePassHide(bool isOn);

  std::vector<Ref<ChapterSelectItem>> Icons;  // two: one shows, the other waits
  Ref<ChapterSelectDrag> drag;
  Ref<Object> LeftBtn, RightBtn;
  Ref<Object> leftMark, rightMark;  // unclaimed chests lie that way
  Ref<Object> perfectPass;
  Ref<engine::Toggle> hideLevel;
  Ref<engine::Label> levelInfo;
  Ref<engine::Animated> LevelSwitchEffect;
  float moveTime = 0.2f, minMoveTime = 0.1f;
  float minMoveChange = 0.01f;  // how fast a held arrow approaches minMoveTime
  DESCRIBE(Icons, drag, LeftBtn, RightBtn, leftMark, rightMark, perfectPass, hideLevel, levelInfo,
           LevelSwitchEffect, moveTime, minMoveTime, minMoveChange)
  ACTIONS(OnClickLeft, OnClickRight, OnLongCLickLeft, OnLongClickRight, OnLongClickUp, OnTogglePassHide)

 private:
  void Update() override;
  void CpnEnable() override { CurSelectID = 0; }  // a slide may have been cut short
  void Refresh();
  void ShowRecord();
  int32_t GetNextLevelId(Side side) const;  // 0: none
  void Press(Side side);
  void Hold(Side side);
  void Slide(Side side, float seconds, bool fromOutside);
  void OnIconDrag();
  void OnIconDragUp();
  float Width() const { return Icons[0]->object().Size().x; }

  Action<> selectCalLBack;
  int32_t CurSelectID = 0;  // on the shown card, Icons[0]
  float longClickMoveTime = 0;
};
