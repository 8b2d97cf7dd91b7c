#include "app/scene_main.h"

#include "app/hub/global_component.h"

REGISTER(SceneMain);
REGISTER(SceneNull);

constexpr int32_t kMusic = 1002;  // of the table Audio

void SceneMain::OnShow(const std::any& userData) {
  LogicSceneBase::OnShow(userData);
  ClientEntry::GlobalHub()->RegisterUpdate();
  music_ = Utils::Sound::PlaySound(kMusic);
}
void SceneMain::OnRecycle() {
  LogicSceneBase::OnRecycle();
  Utils::Sound::StopSound(music_);
}
