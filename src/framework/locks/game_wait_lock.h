#pragma once
// The overlay of server calls and other long steps. It takes all touches at once, shows a spinner when the
// wait gets long, and gives up after a while. It does not count: one UnLock ends it.
#include "framework/base.h"

class GameWaitLock : public Component {
 public:
  void Lock(float _fadeTime = 0.35f);  // real seconds until the spinner shows; again: the wait begins anew
  void UnLock();

  float OverTime = 36;  // seconds that the spinner may show
  Ref<Object> root;     // the spinner
  DESCRIBE(OverTime, root)

 private:
  void Update() override;
  bool isLock = false;
  float fadeTime = 0, curTime = 0;
};
