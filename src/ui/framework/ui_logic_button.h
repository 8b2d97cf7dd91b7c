#pragma once
// The game's button: clicks and gives way under the finger, ignores hasty second taps, and can be held down.
#include "engine/async/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/graphic.h"
#include "framework/base.h"

class UILogicButton : public engine::Button {
 public:
  UILogicButton() { pressed = 0.8f; }

  Ref<engine::Label> textLabel;
  Ref<engine::Image> iconImg;      // what turns grey; empty: its own picture
  Ref<Object> BlingTarget;         // what gives way; empty: the button
  float ClickMaxTimeStamp = 0.5f;  // seconds between two clicks
  std::string soundEventId = "uiSoundEft1";

  // Held down: the first again and again after 1.5 seconds, the second in steps that become shorter, the last
  // once at the end. Such a press is no click.
  engine::Handlers onLongClick, onContinuousLongClick, onEndLongClick;

  // Only the look: a grey button still answers, usually with the reason. To switch it off there is `enabled`.
  void SetButtonState(bool enable);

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
  bool pressed_ = false, long_ = false;
  double last_click_ = -1e9;  // real time
  DESCRIBE_MORE(Button, textLabel, iconImg, BlingTarget, ClickMaxTimeStamp, soundEventId, onLongClick,
                onContinuousLongClick, onEndLongClick)
};
