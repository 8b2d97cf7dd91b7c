#pragma once
// Unused: no scene of the game has its template.
// A drag stick that can start anywhere outside the interface. It is drawn as a blob that stretches from where
// the finger went down to where it is. The template VirtualStick holds it; the hero is steered by
// JoystickInstance.
#include "battle/steering/slime_controller.h"
#include "framework/singletons.h"

// The glow at the finger. It pulses, and grows with the finger's distance.
class FingerLight : public GameComponent {
 public:
  void StartController() { MoveController(0); }
  void MoveController(float distance);
  DESCRIBE()

 private:
  void CpnEnable() override;

  float mFingerLightScale = 0;
};

// Sits where the finger went down, turns towards the finger and drives the three parts.
class PowerController : public GameComponent {
 public:
  void Setup();
  void StartController(Vec2 base);
  void MoveController(Vec2 finger);
  void EndController(bool iAttackFlag);  // with a splat or a fade, instead of vanishing
  void SetVisible(bool visible);

  Ref<SlimeController> mSlimeController;
  Ref<FingerLight> mFingerLight;
  Ref<Object> mSlimeBackground;  // the disc below the blob
  DESCRIBE(mSlimeController, mFingerLight, mSlimeBackground)

 private:
  void ShowDiscAndLight(bool visible);
};

class VirtualStick : public ISingletonMono<VirtualStick> {
 public:
  // Positions are in reference units: the screen is 720 high, with 0 in its middle.
  void OnFingerDown(Vec2 pos);
  void OnFingerMove(Vec2 pos);
  void OnFingerUp();

  Vec2 StickDirection;  // from the press to the finger; zero while not pressed
  bool isPressing = false;
  Ref<PowerController> powerController;
  DESCRIBE(powerController)

 private:
  void OnStart() override;
  void Update() override;

  Vec2 StickTexturePosition;  // of the press
  int finger_ = 0;
  float scaleFactor = 1;  // canvas units for each reference unit
};
