/*
 * Puts up the overlay at once and its spinner after fadeTime real seconds. isLock makes repeated
 * calls do nothing, so a second Lock does not restart the count.
 */
#include "framework/locks/game_wait_lock.h"

REGISTER(GameWaitLock);

void GameWaitLock::Lock(float _fadeTime) {
  if (std::exchange(isLock, true)) return;
  curTime = 0;
  fadeTime = _fadeTime;
  root->SetActive(false);
  object().SetActive(true);
}
void GameWaitLock::UnLock() {
  if (!std::exchange(isLock, false)) return;
  root->SetActive(false);
  object().SetActive(false);
}

void GameWaitLock::Update() {
  curTime += Now().real_step;
  if (isLock && curTime > fadeTime) root->SetActive(true);
}
