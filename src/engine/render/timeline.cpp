/*
 * Offers the base class one motion, the asset's first, as index 0; the poser is bound when first
 * shown.
 */
#include "engine/render/timeline.h"

namespace engine {

Animated::Entry Timeline::Find(std::string_view name) const {
  if (!asset || asset->motions.empty() || asset->motions[0].name != name) return {};
  return {0, asset->motions[0].length, asset->motions[0].loop};
}
void Timeline::Show(int index, float time) {
  if (!asset) return;
  if (!poser_.Bound()) poser_.Bind(object(), *asset);
  poser_.Pose(index == 0 ? &asset->motions[0] : nullptr, time);
}
void Timeline::SetAsset(Asset<MotionSet> next) {
  // Comes before the asset is replaced, since the poser was bound to it; the next Show binds anew.
  if (poser_.Bound()) poser_.Pose(nullptr, 0);
  Stop();
  poser_ = {};
  asset = std::move(next);
}
void Timeline::Play() {
  if (Animated::Play(First())) SetTime(initial);
}

REGISTER(Timeline);

}  // namespace engine
