/*
 * Poses a figure's child objects by the motions of its data and passes its tint on to their
 * renderers. Posing, dressing and drawing all go through Bound, which connects the figure to its
 * parts on first use.
 */
#include "engine/render/skeleton.h"

namespace engine {

static const std::vector<Motion>& MotionsOf(const Asset<MotionSet>& data) {
  // Lets a figure without data return a reference to an empty list.
  static const std::vector<Motion> none;
  return data ? data->motions : none;
}

Animated::Entry Skeleton::Find(std::string_view name) const {
  auto& motions = MotionsOf(data);
  for (size_t i = 0; i < motions.size(); ++i)
    if (motions[i].name == name) return {int(i), motions[i].length, motions[i].loop};
  return {};
}
std::string Skeleton::First() const { return MotionsOf(data).empty() ? "" : MotionsOf(data)[0].name; }

Poser& Skeleton::Bound() {
  // Waits until there is data. The renderers are gathered only at this moment, so parts added
  // later do not receive the tint.
  if (!poser_.Bound() && data) {
    poser_.Bind(object(), *data);
    for (auto* p : object().AllBelow<SpriteRenderer>()) pictures_.push_back(*p);
  }
  return poser_;
}
void Skeleton::OnCreate() {
  if (!skin.empty()) SetSkin(skin);
  Animated::OnCreate();
}
void Skeleton::Show(int index, float time) {
  auto& motions = MotionsOf(data);
  Bound().Pose(index >= 0 && size_t(index) < motions.size() ? &motions[size_t(index)] : nullptr, time);
}
void Skeleton::SetSkin(std::string_view name) {
  if (!data) return;
  for (auto& s : data->skins)
    if (s.name == name) {
      skin = name;
      for (auto& [part, sprite] : s.pictures) Bound().Dress(part, sprite);
    }
}
void Skeleton::SetAttachment(std::string_view part, const std::string& sprite) {
  Bound().Dress(part, sprite);
}
void Skeleton::Draw(Painter& painter) {
  Sort(painter);
  Bound();
  const Tint tint{color, grey, fill};
  // A renderer may have gone since it was gathered, hence the test for null.
  for (auto& p : pictures_)
    if (auto* one = p.Get(); one && !(one->shade == tint)) one->shade = tint;
}

REGISTER(Skeleton);

}  // namespace engine
