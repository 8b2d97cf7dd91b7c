#include "framework/art/art_scene.h"

#include <algorithm>

REGISTER(ArtScene);

void ArtScene::SetObjectLuminance(float luminance0_1, float luminanceSpeed) {
  reset_ = false;
  speed_ = luminanceSpeed;
  for (auto* graphic : object().AllBelow<engine::Graphic>(false)) {
    if (std::any_of(dimmed_.begin(), dimmed_.end(), [&](auto& d) { return d.graphic.Get() == graphic; }))
      continue;
    const Color old = graphic->color;
    dimmed_.push_back({graphic, old, Lerp(Color{0, 0, 0, old.a}, old, luminance0_1), 0});
  }
}

void ArtScene::OnUpdateEveryFrame(float seconds) {
  const float way = seconds * speed_ * (reset_ ? -2 : 1);
  for (auto& d : dimmed_) {
    d.share = std::clamp(d.share + way, 0.0f, 1.0f);
    if (d.graphic) d.graphic->color = Lerp(d.old_color, d.new_color, d.share);
  }
  std::erase_if(dimmed_, [&](auto& d) { return !d.graphic || (reset_ && d.share == 0); });
}
