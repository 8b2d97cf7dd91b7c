#pragma once
// Base of the skill buttons that fill over a time or by energy. While the process runs the button is masked
// and not ready; an optional label counts the seconds that are left.
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"

class UIProcssEventBase : public GameComponent {
 public:
  void StartProcess(float time, Action<> callBack = {});
  virtual void CustomUpdate(float seconds);
  bool SetProcess(float add);  // adds progress; true when the process is complete
  bool IsCD() const { return cd; }

  Ref<Image> FillImage;
  Ref<Object> MaskObj;
  Ref<Label> CDLabel;
  bool zeroToOne = true;  // false: the fill drains
  DESCRIBE(FillImage, MaskObj, CDLabel, zeroToOne)

 private:
  void ShowProgress();
  void End();

  float curTime = 0;
  float cdTime = 0;
  int32_t shown_seconds_ = 0;
  bool cd = false;
  Action<> CallOkEvent;
};
