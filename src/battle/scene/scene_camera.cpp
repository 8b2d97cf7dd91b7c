/*
 * Keeps a resting position and a view size, and lays the shakes over them in LateUpdate. A shake
 * moves only the object and never CameraPostion, so the view returns to its place by itself.
 * NormalOrthographicSize stores the wanted size and FitScreen adapts it to the canvas; LateUpdate
 * fits it again when the canvas changes.
 */
#include "battle/scene/scene_camera.h"

#include "battle/battle.h"
#include "battle/scene/battle_cheats.h"
#include "engine/ui/pointer.h"

REGISTER(SceneCamera);

namespace {

constexpr float kTallScreen = 2;  // height / width
constexpr float kSlowZoomSeconds = 2;
constexpr float kQuickZoomSeconds = 0.5f;
constexpr float kJoltSeconds = 0.3f;
constexpr float kFramingDelay = 1;
constexpr float kVerticalDeadZone = 0.25f;
constexpr float kNormalScreenY = 0.5f;
constexpr float kParkourScreenY = 0.8f;
constexpr float kRumbleReach = 0.12f;  // world units at amplitude 1

engine::Screen& TheScreen() { return App::State<engine::Screen>(); }

// A point that wanders within the unit square. The two rates do not divide each other, so it looks random.
Vec2 Wobble(float frequency) {
  const double phase = Now().game * frequency * engine::kPi;
  return {float(std::sin(phase)), float(std::cos(phase * 1.37))};
}

// How far `offset` reaches beyond ±`free`.
float Beyond(float offset, float free) { return offset - std::clamp(offset, -free, free); }

}  // namespace

void SceneCamera::CpnAwake() {
  if (!mainCamera) mainCamera = Get<engine::Camera>();
  // Taken before any zoom, since SetOrthographicSize(0) returns to it.
  default_size_ = mainCamera->size;
  object().SetPosition(CameraPostion);
}

float SceneCamera::GetOrtSizeByScreen(float value) {
  const Vec2 canvas = TheScreen().Canvas();
  const float ratio = canvas.y / canvas.x;
  const float offset = Battle::Instance() ? InBattle<BattleCheats>().GM_CamModifyValue : 0;
  // A canvas of 1080 by 2400 has a ratio of 2.22, so a value of 9 becomes 10 without an offset.
  // Below a ratio of 2 the value is returned as it is, and the offset has no effect.
  return ratio >= kTallScreen ? (value + offset) * ratio / kTallScreen : value;
}

void SceneCamera::NormalOrthographicSize(float value) {
  normal_size_ = value;
  Zoom(FitScreen(), kSlowZoomSeconds);
}
void SceneCamera::SetOrthographicSize(float size) {
  Zoom(size == 0 ? default_size_ : size, kQuickZoomSeconds);
}
void SceneCamera::Zoom(float size, float seconds) {
  zoom_ = engine::Tween(*this, mainCamera->size, size, seconds, [this](float now) { mainCamera->size = now; },
                        {.key = "zoom"});
}

// Returns the size that shows the whole field. What a tall screen sees beyond it lies below the wall, so that
// enemies are still born out of sight.
float SceneCamera::FitScreen() {
  fitted_canvas_ = TheScreen().Canvas();
  const float size = GetOrtSizeByScreen(normal_size_);
  const float below = size - normal_size_;
  // Moves by the change since the last fit, so repeated calls do not add up: going from 0 to 1
  // lowers the camera by 1, and fitting again moves it by 0. The size is half the view's height,
  // so the top edge stays where it was.
  SetPosition(CameraPostion + Vec2{0, std::exchange(below_, below) - below});
  return size;
}

void SceneCamera::SetDefaultTarget(Object* target) {
  target_ = target;
  const auto battle = Battle::Instance();
  if (battle && battle->gameMode == GameMode::Parkour) SetScreenParkourModel();
  const MapType type = battle ? battle->mapType : MapType::Normal;
  CallAfter(kFramingDelay, [this, type] { SetCameraMapType(type); });
}

void SceneCamera::SetPosition(Vec2 position) {
  CameraPostion = position;
  object().SetPosition(position);
}

void SceneCamera::SetCameraMapType(MapType type) {
  // An unknown map type leaves the present dead zone alone.
  if (type != MapType::Unkonw) SetCameraDeadZone(type == MapType::Vertical ? kVerticalDeadZone : 0, 0);
}
void SceneCamera::SetScreenParkourModel() { screen_y_ = kParkourScreenY; }
void SceneCamera::SetScreenNormalModel() { screen_y_ = kNormalScreenY; }

void SceneCamera::CameraShake(float amplitude, float duration, float frequency) {
  rumble_ = {amplitude, frequency, duration};
}
void SceneCamera::Jolt(float amplitude, int32_t vibrato) {
  jolt_ = {amplitude, float(vibrato), kJoltSeconds};
}

void SceneCamera::CameraMovetoPos(Vec2 position, std::function<void()> done, float time) {
  CameraStop = true;
  const auto move = [this, from = curTweenPos, position](float t) { curTweenPos = Lerp(from, position, t); };
  engine::Tween(*this, 0, 1, time, move, {.key = "move"}).Done(std::move(done));
}

bool SceneCamera::PointOverUI() {
  const auto& touches = App::State<engine::Input>().touches;
  return !touches.empty() && engine::ObjectAt(touches.front().at);
}

Rect SceneCamera::SteadyView() const {
  const Vec2 canvas = TheScreen().Canvas();
  const float height = 2 * mainCamera->size;
  return {CameraPostion, {height * canvas.x / canvas.y, height}};
}

void SceneCamera::Follow() {
  const Vec2 size = SteadyView().size;
  // The screen share counts from the top. At 0.8 the camera aims 0.3 of the view's height above
  // the target, which therefore appears below the middle.
  const Vec2 wanted = target_->Position() + Vec2{0, (screen_y_ - kNormalScreenY) * size.y};
  const Vec2 offset = wanted - CameraPostion;
  // Half of the zone lies on either side. With a width of 0.25 and a view 8 units wide, the target
  // may be 1 unit off; at 1.5 the camera moves by 0.5.
  const Vec2 free = dead_zone_ * size / 2;
  CameraPostion += {Beyond(offset.x, free.x), Beyond(offset.y, free.y)};
}

void SceneCamera::LateUpdate() {
  if (normal_size_ > 0 && fitted_canvas_ != TheScreen().Canvas()) {  // a window was resized, a phone unfolded
    // A zoom still running would go on towards the size for the old canvas and overwrite the new
    // one.
    zoom_.Kill();
    mainCamera->size = FitScreen();
  }
  if (target_) Follow();
  Vec2 shake;
  if (rumble_.left > 0) shake += Wobble(rumble_.frequency * 2) * (rumble_.amplitude * kRumbleReach);
  // The jolt weakens in step with its remaining time, while the rumble above keeps its full
  // strength until it stops.
  if (jolt_.left > 0) shake += Wobble(jolt_.frequency) * (jolt_.amplitude * jolt_.left / kJoltSeconds);
  // Both times may run below zero; the tests above then leave the shake out.
  rumble_.left -= Now().step;
  jolt_.left -= Now().step;
  object().SetPosition(CameraPostion + shake);
}
