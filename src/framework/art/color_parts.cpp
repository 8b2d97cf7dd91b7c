/*
 * Changes the colour or alpha of images, sprites and skeletons. The ping-pong and the flash run
 * from their own updates, while the alpha and dissolve methods act once for each call.
 */
#include "framework/art/color_parts.h"

#include "engine/host/input.h"
#include "engine/render/sprite_renderer.h"

REGISTER(ImageColorPingPong);
REGISTER(ObjectColorChange);
REGISTER(ObjectTransparent);
REGISTER(DissolveMat);
REGISTER(DissolveChange);

using engine::SpriteRenderer;

void ImageColorPingPong::Update() {
  if (!image) return;
  progress_ = std::min(1.0f, progress_ + Now().real_step * speed);
  // Progress runs from 0 to 1 both ways and is mirrored on the way back, where 0.25 gives a blend
  // of 0.75.
  image->color = Lerp(colorFrom, colorTo, forward_ ? progress_ : 1 - progress_);
  if (progress_ < 1) return;
  progress_ = 0;
  forward_ = !forward_;
}

void ObjectColorChange::Update() {
  if (!App::State<engine::Input>().Pressed(engine::Key::A)) return;
  Tween(*this, 1, 0, 1, [this](float strength) { spineAnimRD->fill = ToColor.Faded(strength); },
        {.key = "flash"});
}

void ObjectTransparent::ChangeAlpha(bool enter) {
  // At the default of 1 the component does nothing.
  if (EnterAlpha >= 1) return;
  const float alpha = enter ? EnterAlpha : 1;
  for (auto* skeleton : object().AllBelow<engine::Skeleton>()) skeleton->color = skeleton->color.Faded(alpha);
  // Sprites with a skeleton above them are left as they are.
  for (auto* sprite : object().AllBelow<SpriteRenderer>())
    if (!sprite->object().FindAbove<engine::Skeleton>()) sprite->color = sprite->color.Faded(alpha);
}

void DissolveMat::UpdateDissolvePower(float value) {
  if (auto* sprite = object().Find<SpriteRenderer>()) sprite->color = sprite->color.Faded(1 - value);
}
void DissolveChange::UpdateDissolvePower(float value) {
  for (auto* sprite : object().AllBelow<SpriteRenderer>()) sprite->color = sprite->color.Faded(1 - value);
}
