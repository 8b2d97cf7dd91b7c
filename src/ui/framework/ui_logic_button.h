#pragma once
// The game's button: plays a click, shrinks while pressed, throttles double taps, and supports long presses.
#include "engine/async/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/graphic.h"
#include "framework/base.h"

class UILogicButton : public engine::Button {
 public:
  UILogicButton() { pressed = 0.8f; }

  Ref<engine::Label> textLabel;
  Ref<engine::Image> iconImg;      // what turns grey; null: its own image
  Ref<Object> BlingTarget;         // what shrinks; null: the button
  float ClickMaxTimeStamp = 0.5f;  // seconds between two clicks
  std::string soundEventId = "uiSoundEft1";

  // Long-press callbacks: the first repeats after 1.5 seconds, the second repeats at shrinking intervals, the
  // last runs once on release. A long press is not a click.
  engine::Handlers onLongClick, onContinuousLongClick, onEndLongClick;

  // Changes only the look: a grey button still fires, usually to show the reason. `enabled` switches it off.
  void SetButtonState(bool enable);
  void SetText(const std::string& text, bool replace);  // with `replace` the text is a key
  engine::Handlers onTouchBegin, onTouchEnd;            // the finger goes down; it lifts or leaves

  void OnPress(const engine::Pointer&) override;
  void OnExit(const engine::Pointer&) override { LetGo(); }
  void OnRelease(const engine::Pointer&) override { LetGo(); }
  bool OnClick(const engine::Pointer& p) override;
  void OnDisable() override;

 private:
  Object& Target() const { return BlingTarget ? *BlingTarget : object(); }
  void LetGo();
  Task<> Hold(int press);
  Vec2 rest_;  // its scale when nobody presses it
  engine::TweenHandle bling_;
  int press_ = 0;  // counts them
  bool pressed_ = false, shrunk_ = false, long_ = false;
  double last_click_ = -1e9;  // real time
  DESCRIBE_MORE(Button, textLabel, iconImg, BlingTarget, ClickMaxTimeStamp, soundEventId, onLongClick,
                onContinuousLongClick, onEndLongClick, onTouchBegin, onTouchEnd)
};
