#pragma once
// The waiting overlay of the start scene: takes all touches at once, and shows a spinner when the wait gets
// long. data/core/overlay.h decides when it stands.
#include "framework/base.h"

class GameWaitLock : public Component {
 public:
  void Lock(float _fadeTime = 0.35f);  // real seconds until the spinner shows; does nothing while it stands
  void UnLock();

  Ref<Object> root;  // the spinner
  DESCRIBE(root)

 private:
  void Update() override;
  bool isLock = false;
  float fadeTime = 0, curTime = 0;
};
