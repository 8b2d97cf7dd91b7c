/*
 * The toggles let their base class show itself first and then pass the state on to other objects.
 * The background control takes the ratio of its image's sprite and hands it to an aspect fitter,
 * which does the covering.
 */
#include "ui/framework/small_controls.h"

#include "engine/async/tween.h"
#include "engine/ui/layout.h"
#include "framework/loading/table_pictures.h"
#include "util/scene_objects.h"

REGISTER(LogicToggle);
REGISTER(UIToggleObj);
REGISTER(UIImageEx);
REGISTER(UIDragComponent);
REGISTER(UIBackGroundScale);

void LogicToggle::Show() {
  Toggle::Show();
  for (auto& shown : onShowList) Utils::SetObjActive(shown, IsOn());
  for (auto& shown : offShowList) Utils::SetObjActive(shown, !IsOn());
}

void UIToggleObj::Show() {
  Toggle::Show();
  const float alpha = IsOn() ? 1 : 0;
  if (fadeSeconds > 0)
    TweenFade(*groupCav, alpha, fadeSeconds, {.real_time = true, .key = "toggle"});
  else
    groupCav->alpha = alpha;
}

void UIImageEx::SetStatue(bool isGray) { SetPicture(*this, imgStatueSprite, isGray ? 0 : 1); }

void UIBackGroundScale::RefreshUI() {
  const auto* image = object().Find<engine::Image>();
  if (!image)
    return LogError(Utils::EngineHelp::GetFullName(object()) + " UIBackGroundScale 必须同时有Image组件");
  // Without a sprite there is no size to take a ratio from. One that is set after the start needs
  // another call of RefreshUI.
  if (!image->sprite) return;
  // A fitter already present is reused, so repeated calls do not add a second.
  auto* fitter = object().Find<engine::AspectFitter>();
  if (!fitter) fitter = &object().Add<engine::AspectFitter>();
  const Vec2 size = engine::Painter::SizeOf(image->sprite);
  fitter->mode = engine::AspectMode::CoverParent;
  // A sprite of 1920 by 1080 gives about 1.78.
  fitter->ratio = size.x / size.y;
}
