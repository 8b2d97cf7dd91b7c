#include "ui/framework/motion_widgets.h"

REGISTER(UIShowObjByScale);
REGISTER(UIScaleAnimation);

bool UIShowObjByScale::OnClickObj() {
  if (moving_) return false;
  moving_ = true;
  show = !show;
  if (show) {
    Root->SetLocalScale(0.01f);
    Root->SetActive(true);
  }
  const float size = show ? 1 : 0;
  AutoKillTweener(engine::TweenScale(*Root, {size, size}, animTime, {.real_time = true}).Done([this] {
    moving_ = false;
    Root->SetActive(show);
  }));
  return true;
}
void UIShowObjByScale::CpnDisable() {  // its tween has ended; the panel is as it was going to be
  if (!std::exchange(moving_, false) || !Root) return;
  Root->SetLocalScale(1);
  Root->SetActive(show);
}

void UIScaleAnimation::CpnEnable() {
  AutoKillTweener(
      engine::Tween(*this, 0, 1, 1 / speed,
                    [this](float t) {
                      object().SetLocalScale(minSize + t * (maxSize - minSize));
                      if (hideAlpha != 1) object().alpha = hideAlpha + t * (1 - hideAlpha);
                    },
                    {.ease = engine::Ease::Linear, .times = -1, .back_and_forth = true, .real_time = true}));
}
