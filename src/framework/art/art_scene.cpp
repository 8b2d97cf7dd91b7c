/*
 * Dims the graphics and sprites below an object, and plays a timeline on it. Dim only records a
 * start and an end colour; the frame update then moves each record's share between 0 and 1 and
 * writes the blend. A reset runs the share backwards until the record can be dropped.
 */
#include "framework/art/art_scene.h"

#include "engine/render/sprite_renderer.h"
#include "engine/ui/graphic.h"
#include "util/contains.h"
#include "util/scene_objects.h"

REGISTER(ArtScene);

void ArtScene::SetObjectLuminance(float luminance0_1, float luminanceSpeed) {
  reset_ = false;
  speed_ = luminanceSpeed;
  for (auto* graphic : object().AllBelow<engine::Graphic>(false)) Dim(*graphic, graphic->color, luminance0_1);
  for (auto* sprite : object().AllBelow<engine::SpriteRenderer>(false))
    Dim(*sprite, sprite->color, luminance0_1);
}

void ArtScene::Dim(Component& holder, Color& color, float luminance) {
  // Each colour is recorded once. A second record would take the half-dimmed colour as the
  // original.
  if (!Contains(dimmed_, &color, &Dimmed::color))
    dimmed_.push_back({holder, &color, color, Lerp(Color{0, 0, 0, color.a}, color, luminance), 0});
}

bool ArtScene::PlayTimeline(engine::Asset<engine::MotionSet> asset, float startTime) {
  auto* timeline = object().Find<engine::Timeline>();
  if (!timeline) {
    LogError("ArtScene " + object().name + " no timeline script!");
    return false;
  }
  timeline->SetEnabled(true);
  timeline->SetAsset(std::move(asset));
  Utils::EngineHelp::TimelinePlay(*timeline, startTime);
  return true;
}

void ArtScene::StopTimeline() {
  if (auto* timeline = object().Find<engine::Timeline>()) timeline->SetEnabled(false);
}

void ArtScene::OnUpdateEveryFrame(float seconds) {
  // At speed 0.5, a frame of 0.1 s adds 0.05 to the share, or takes 0.1 off during a reset.
  const float change = seconds * speed_ * (reset_ ? -2 : 1);
  for (auto& d : dimmed_) {
    d.share = std::clamp(d.share + change, 0.0f, 1.0f);
    // The pointer leads into the holder, so it is written only while the holder exists.
    if (d.holder) *d.color = Lerp(d.old_color, d.new_color, d.share);
  }
  // At share 0 the loop above has just written the old colour, so nothing is lost with the record.
  std::erase_if(dimmed_, [&](auto& d) { return !d.holder || (reset_ && d.share == 0); });
  const auto* timeline = object().Find<engine::Timeline>();
  if (timeline && timeline->Enabled() && Utils::EngineHelp::TimelineIsPlayEnd(*timeline)) StopTimeline();
}
