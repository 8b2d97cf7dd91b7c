/*
 * Turns a time within a named strip into one of its sprites and puts it on the object's
 * SpriteRenderer, Image or both. Find supplies the index that Show expects.
 */
#include "engine/render/sequence.h"

#include <algorithm>

#include "engine/render/sprite_renderer.h"
#include "engine/ui/graphic.h"

namespace engine {

Animated::Entry Sequence::Find(std::string_view name) const {
  for (size_t i = 0; i < strips.size(); ++i)
    if (strips[i].name == name)
      return {int(i), strips[i].time * float(strips[i].sprites.size()), strips[i].loop};
  return {};
}
void Sequence::Show(int index, float time) {
  if (index < 0 || size_t(index) >= strips.size() || strips[size_t(index)].sprites.empty()) return;
  const Strip& strip = strips[size_t(index)];
  // The small addition keeps rounding from showing the picture before: 0.3 / 0.1 may fall just
  // short of 3. Times past the end keep the last picture.
  const float place = strip.time > 0 ? time / strip.time + 1e-4f : 0;
  const Sprite& sprite = strip.sprites[std::min(size_t(std::max(0.0f, place)), strip.sprites.size() - 1)];
  auto show = [&](Sprite& on) {
    if (!(on == sprite)) on = sprite;
  };
  if (auto* r = object().Find<SpriteRenderer>()) show(r->sprite);
  if (auto* i = object().Find<Image>()) show(i->sprite);
}

REGISTER(Sequence);

}  // namespace engine
