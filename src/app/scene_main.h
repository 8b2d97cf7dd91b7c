#pragma once
// What goes on in the main scene, behind its screen.
#include "framework/logic_sound.h"
#include "framework/scene_base.h"

class SceneMain : public LogicSceneBase<SceneMain> {
 public:
  void OnShow(const std::any& userData) override;
  void OnRecycle() override;
  DESCRIBE()

 private:
  SoundHandle music_;
};

class SceneNull : public LogicSceneBase<SceneNull> {
  DESCRIBE()
};
