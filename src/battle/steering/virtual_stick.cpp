/*
 * Turns one touch into a drag vector and drives the blob with it. VirtualStick picks the finger
 * and converts its position to reference units; PowerController places and turns the blob at the
 * press, and FingerLight follows the finger along the turned y axis. VirtualStick's OnStart has to
 * come before the first touch, since it sets the scale and builds the blob's grid.
 */
#include "battle/steering/virtual_stick.h"

#include "engine/host/input.h"
#include "engine/render/screen.h"
#include "engine/ui/pointer.h"

REGISTER(FingerLight);
REGISTER(PowerController);
REGISTER(VirtualStick);

namespace {

constexpr float kReferenceHeight = 720;
constexpr float kLeastLightScale = 0.01f, kMostLightScale = 2;
constexpr float kLightDistance = 150;  // at which the light has its own size
constexpr float kPulseSwing = 0.125f, kPulseTime = 0.6f;

}  // namespace

void FingerLight::CpnEnable() {
  // Reads mFingerLightScale anew in each step, so MoveController only has to store it.
  const auto pulse = [this](float swing) { object().SetLocalScale(mFingerLightScale + swing); };
  AutoKillTweener(engine::Tween(*this, -kPulseSwing, kPulseSwing, kPulseTime, pulse,
                                {.ease = engine::Ease::InOutQuad, .times = -1, .back_and_forth = true}));
}

void FingerLight::MoveController(float distance) {
  object().SetLocalPosition({0, distance});
  // A finger 75 away gives half size; from 300 on the light stays at double size.
  mFingerLightScale = std::clamp(distance / kLightDistance, kLeastLightScale, kMostLightScale);
}

void PowerController::Setup() {
  mSlimeController->Setup();
  SetVisible(false);
}

void PowerController::StartController(Vec2 base) {
  object().SetLocalPosition(base);
  object().SetLocalAngle(0);
  mSlimeController->FadeInAnim();
  mFingerLight->StartController();
}

void PowerController::MoveController(Vec2 finger) {
  const Vec2 pull = finger - object().LocalPosition();
  object().PointUp(pull);
  // Never less than the blob's rest height, so a short pull leaves the rest shape, and never 0,
  // which would mean released.
  mSlimeController->TargetY = std::max(pull.Length(), SlimeController::SlimeSize);
  mFingerLight->MoveController(pull.Length());
}

void PowerController::EndController(bool iAttackFlag) {
  if (iAttackFlag)
    mSlimeController->CrushAnim();
  else
    mSlimeController->FadeOutAnim();
  // Lets the blob relax; while it was still pulled, the splat would be overwritten.
  mSlimeController->TargetY = 0;
  ShowDiscAndLight(false);
}

void PowerController::SetVisible(bool visible) {
  mSlimeController->TargetY = 0;
  mSlimeController->SetVisible(visible);
  ShowDiscAndLight(visible);
}

void PowerController::ShowDiscAndLight(bool visible) {
  mFingerLight->object().alpha = visible ? 1 : 0;
  mSlimeBackground->alpha = visible ? 1 : 0;
}

void VirtualStick::OnStart() {
  // On a canvas 1440 high this is 2, and a touch at 300 becomes 150 reference units.
  scaleFactor = App::State<engine::Screen>().Canvas().y / kReferenceHeight;
  object().SetLocalScale(scaleFactor);
  powerController->Setup();
}

void VirtualStick::Update() {
  using engine::Touch;
  for (const Touch& touch : App::State<engine::Input>().touches) {
    // A second finger can't take over a held stick, and a press on an interface object doesn't
    // start one.
    if (touch.phase == Touch::kBegan && !isPressing && !engine::ObjectAt(touch.at)) {
      finger_ = touch.id;
      OnFingerDown(touch.at / scaleFactor);
    }
    if (!isPressing || touch.id != finger_) continue;
    if (touch.phase == Touch::kEnded || touch.phase == Touch::kCancelled)
      OnFingerUp();
    else
      OnFingerMove(touch.at / scaleFactor);
  }
}

void VirtualStick::OnFingerDown(Vec2 pos) {
  StickTexturePosition = pos;
  StickDirection = {};
  isPressing = true;
  powerController->StartController(pos);
  // Comes after StartController and sets TargetY back to 0, so the blob is not stretched by an
  // earlier drag.
  powerController->SetVisible(true);
}

void VirtualStick::OnFingerMove(Vec2 pos) {
  StickDirection = pos - StickTexturePosition;
  powerController->MoveController(pos);
}

void VirtualStick::OnFingerUp() {
  isPressing = false;
  StickDirection = {};
  powerController->SetVisible(false);
}
