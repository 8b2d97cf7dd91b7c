#pragma once
// What goes on in the main scene, behind its screen.
#include "framework/objects/scene_base.h"

class SceneMain : public LogicSceneBase<SceneMain> {
 public:
  void OnShow(const std::any& userData) override;
  void OnRecycle() override;
  DESCRIBE()
};

class SceneNull : public LogicSceneBase<SceneNull> {
  DESCRIBE()
};
