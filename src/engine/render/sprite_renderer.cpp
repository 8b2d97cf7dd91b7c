/*
 * Works out where a sprite lies around its object's pivot and passes it to the painter with the
 * tints combined.
 */
#include "engine/render/sprite_renderer.h"

namespace engine {

Rect SpriteRenderer::Area() const {
  Vec2 size = object().Size();
  if (size != Vec2{}) return object().LocalRect();
  size = Painter::SizeOf(sprite) * 0.01f;
  // A picture of 200 × 100 pixels with pivot (0, 0) measures 2 × 1 and is centred at (1, 0.5).
  return {(Vec2{0.5f, 0.5f} - object().anchoring().pivot) * size, size};
}
void SpriteRenderer::Draw(Painter& painter) {
  if (!sprite) return;
  Sort(painter);
  Rect to = Area();
  // A negative side mirrors the picture about its centre.
  to.size = to.size * Vec2{flipX ? -1.0f : 1.0f, flipY ? -1.0f : 1.0f};
  painter.Picture(sprite, to,
                  {color * shade.color, grey || shade.grey, flashes && shade.fill.a ? shade.fill : fill});
}

REGISTER(SpriteRenderer);

}  // namespace engine
