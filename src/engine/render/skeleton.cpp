#include "engine/render/skeleton.h"

namespace engine {

static const std::vector<Clip>& ClipsOf(const Asset<ClipSet>& data) {
  static const std::vector<Clip> none;
  return data ? data->clips : none;
}

Animated::Entry Skeleton::Find(std::string_view name) const {
  auto& clips = ClipsOf(data);
  for (size_t i = 0; i < clips.size(); ++i)
    if (clips[i].name == name) return {int(i), clips[i].length, clips[i].loop};
  return {};
}
std::string Skeleton::First() const { return ClipsOf(data).empty() ? "" : ClipsOf(data)[0].name; }

Poser& Skeleton::Bound() {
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
  auto& clips = ClipsOf(data);
  Bound().Pose(index >= 0 && size_t(index) < clips.size() ? &clips[size_t(index)] : nullptr, time);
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
  for (auto& p : pictures_)
    if (auto* one = p.Get(); one && !(one->shade == tint)) one->shade = tint;
}

REGISTER(Skeleton);

}  // namespace engine
