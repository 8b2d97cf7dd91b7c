#pragma once
// Unused: no template of the game has it, and no code calls it.
// Puts an actor to sleep while it is far from the camera: no art, no collider, no physics.
#include "framework/base.h"

class ViewActorCtrl : public Component {
 public:
  bool stop = false;  // it is never culled
  float cullDistance = 20;

  void UpdateView();
  void EnableActor(bool enable);
  DESCRIBE(stop, cullDistance)

 private:
  void OnStart() override;

  std::vector<Ref<Object>> ChildObjects;  // those that were active at the start
  bool IsInit = false;
};
