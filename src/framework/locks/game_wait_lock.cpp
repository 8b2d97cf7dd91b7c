#include "framework/locks/game_wait_lock.h"

REGISTER(GameWaitLock);

void GameWaitLock::Lock(float _fadeTime) {
  curTime = 0;
  if (isLock) return;
  isLock = true;
  fadeTime = _fadeTime;
  root->SetActive(false);
  object().SetActive(true);
}
void GameWaitLock::UnLock() {
  if (!isLock) return;
  isLock = false;
  root->SetActive(false);
  object().SetActive(false);
}

void GameWaitLock::Update() {
  if (!isLock) return;
  curTime += Now().real_step;
  if (root->Active()) {
    if (curTime > OverTime) UnLock();
  } else if (curTime > fadeTime) {
    curTime = 0;
    root->SetActive(true);
  }
}
