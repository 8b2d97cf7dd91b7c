#pragma once
// Bases of the game's components: ComponentBase for widgets and scene helpers, GameComponent for battle
// objects and parts of screens.
#include "framework/objects/ticking.h"

class ComponentBase : public Component, public Ticking {
 public:
  virtual void CpnAwake() {}
  virtual void CpnStart() {}
  virtual void CpnEnable() {}
  virtual void CpnDisable() {}
  virtual void CpnDestroy() {}
  virtual std::string GetName() { return object().name; }

 private:
  void OnCreate() override;
  void OnStart() override { CpnStart(); }
  void OnEnable() override { CpnEnable(); }
  void OnDisable() override { CpnDisable(); }
  void OnDestroy() override;
  DESCRIBE()
};

class GameComponent : public ComponentBase {
 public:
  float ClickTime = 0;  // game time of the last accepted click
  bool CanClickFunc(float delayTime) const { return ClickTime == 0 || Now().game > ClickTime + delayTime; }
  virtual void Show() { object().SetActive(true); }
  virtual void Hide() { object().SetActive(false); }

 private:
  void OnDisable() override;  // kills its tweens
  DESCRIBE()
};
