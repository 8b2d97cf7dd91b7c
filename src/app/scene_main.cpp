/*
 * Starts the hub's updates and the music when the main scene is shown, and stops the music when it
 * is recycled.
 */
#include "app/scene_main.h"

#include "app/hub/global_component.h"
#include "framework/enumerations/sounds.h"

REGISTER(SceneMain);
REGISTER(SceneNull);

void SceneMain::OnShow(const std::any& userData) {
  LogicSceneBase::OnShow(userData);
  ClientEntry::GlobalHub()->RegisterUpdate();
  PlayBgm(int32_t(AudioIDType::MainSceneBgm));
}
void SceneMain::OnRecycle() {
  LogicSceneBase::OnRecycle();
  StopBgm();
}
