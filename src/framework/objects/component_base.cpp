/*
 * Ticking begins before CpnAwake and ends before CpnDestroy; tweens are cleared before CpnDisable.
 */
#include "framework/objects/component_base.h"

void ComponentBase::OnCreate() {
  BeginTicks(object());
  CpnAwake();
}
void ComponentBase::OnDestroy() {
  EndTicks();
  CpnDestroy();
}
void GameComponent::OnDisable() {
  ClearTween();
  CpnDisable();
}
