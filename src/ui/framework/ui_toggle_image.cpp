/*
 * Keeps a toggle's picture in step with its state, including an optional object seen only while it
 * is off.
 */
#include "ui/framework/ui_toggle_image.h"

REGISTER(UIToggleImage);

void UIToggleImage::Show() {
  Toggle::Show();
  if (reverseImg) reverseImg->SetActive(!IsOn());
  auto* image = bgImg ? bgImg.Get() : object().Find<engine::Image>();
  if (image && size_t(IsOn()) < bgSprite.size()) image->sprite = bgSprite[size_t(IsOn())];
}
