/*
 * Each touch that begins takes an effect from the pool, places it and plays it. All effects live
 * equally long and join the queue at its end, so checking the front is enough to find those that
 * are due.
 */
#include "ui/framework/tab_fx.h"

#include "engine/host/input.h"
#include "engine/render/animated.h"

REGISTER(TabFx);

void TabFx::OnStart() {
  if (!fxSample) {
    LogError("没有找到屏幕特效");
    // Update must not run without a pool.
    return SetEnabled(false);
  }
  pool_ = ClientEntry::GameObjectPool()->CreatePool(*fxSample);
}
void TabFx::Update() {
  while (!activatedFXList_.empty() && Now().real - activatedFXList_.front().since > fxLifeTime) {
    // An effect destroyed meanwhile just loses its entry.
    if (auto* old = activatedFXList_.front().effect.Get()) pool_->Push(*old);
    activatedFXList_.pop_front();
  }
  for (auto& touch : App::State<engine::Input>().touches)
    if (touch.phase == engine::Touch::kBegan) Play(touch.at);
}
void TabFx::Play(Vec2 at) {
  Object& effect = pool_->Get(*fxContainer);
  effect.SetPosition(at);
  // Queued before the animation is looked up, so an effect without one also returns to the pool.
  activatedFXList_.push_back({effect, Now().real});
  auto* animated = effect.Find<engine::Animated>();
  if (!animated || !animated->Play("animation", true))
    LogError("PlayFX   AnimationState=null " + effect.name);
}
