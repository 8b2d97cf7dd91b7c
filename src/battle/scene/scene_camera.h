#pragma once
// The camera of a logic scene: it zooms, follows a target with a dead zone, and shakes. The battle's is
// Battle::LogicCamera().
#include "battle/game_mode.h"
#include "engine/render/screen.h"
#include "framework/objects/component_base.h"

class SceneCamera : public ComponentBase {
 public:
  Ref<engine::Camera> mainCamera;  // null: the one on the same object
  Vec2 CameraPostion;              // where it rests, unless it follows a target

  static float GetOrtSizeByScreen(float value);  // tall screens see more, so that the width stays
  // Zooms there in two seconds. From then on the view follows the screen's shape.
  void NormalOrthographicSize(float value);
  void FarOrthographicSize(float value) { NormalOrthographicSize(value); }

  void SetPosition(Vec2 position);
  // The target moves freely within the dead zone; width and height are fractions of the screen.
  void SetCameraDeadZone(float width, float height) { dead_zone_ = {width, height}; }
  void SetScreenParkourModel();  // keeps the target near the bottom
  void SetScreenNormalModel();

  void CameraShake(float amplitude, float duration, float frequency);  // a steady rumble
  void Jolt(float amplitude, int32_t vibrato);                         // a short shake that fades out

  Rect SteadyView() const;  // what it sees, without the shakes

  // ---- Unused: nothing in the game calls these
  bool CameraStop = false;  // a move of CameraMovetoPos has begun
  Vec2 curTweenPos;
  void SetOrthographicSize(float size);   // in half a second; 0: back to the template's size
  void SetDefaultTarget(Object* target);  // follows it with the framing of the current scene
  void SetCustomTarget(Object* target) { target_ = target; }
  void SetCameraVisible(bool visible) { object().SetActive(visible); }
  void SetCameraDeadZoneWidth(float width) { dead_zone_.x = width; }
  void SetCameraDeadZoneHeight(float height) { dead_zone_.y = height; }
  void SetCameraMapType(MapType type);
  void StopShaking() { rumble_ = {}; }
  void SetMoveStartPos(Vec2 position) { curTweenPos = position; }
  void CameraMovetoPos(Vec2 position, std::function<void()> done, float time);
  void CameraResumeMove() { CameraStop = false; }
  static bool PointOverUI();

  DESCRIBE(mainCamera, CameraPostion)

 private:
  struct Shake {
    float amplitude = 0;
    float frequency = 0;  // changes of direction a second
    float left = 0;       // seconds
  };
  void CpnAwake() override;
  void LateUpdate() override;
  void Zoom(float size, float seconds);
  void Follow();
  float FitScreen();

  Ref<Object> target_;
  Vec2 dead_zone_;
  float screen_y_ = 0.5f;  // where the target is kept, from the top of the screen
  float default_size_ = 0;
  float normal_size_ = 0;  // asked for; 0: none yet
  float below_ = 0;        // how much lower the camera rests because the screen is tall
  Vec2 fitted_canvas_;
  engine::TweenHandle zoom_;
  Shake rumble_, jolt_;
};
