/*
 * Hands sprites and text to the painter, each in its object's local rectangle and sorted before it
 * is drawn.
 */
#include "engine/ui/graphic.h"

namespace engine {

REGISTER(Image);
REGISTER(Label);

void Image::SetNativeSize() { object().SetSize(Painter::SizeOf(sprite)); }

std::function<void(const Sprite&)> Image::Awaited() {
  // A later call to Awaited() raises awaited_ and so silences this callback. `shown` follows the
  // sprite, so the same callback can deliver again.
  return [image = Ref(*this), turn = ++awaited_, shown = sprite](const Sprite& late) mutable {
    if (image && image->awaited_ == turn && image->sprite == shown) image->sprite = shown = late;
  };
}

void Image::Draw(Painter& painter) {
  Sort(painter);
  Rect r = object().LocalRect();
  if (r.size == Vec2{}) r.size = Painter::SizeOf(sprite) * 0.01f;  // things in the world need no size
  painter.Filled(sprite, r, fill, direction, {color, grey, flash});
}

TextLayout Label::Layout() const {
  TextStyle style = *this;
  style.color = color;
  return LayOut(text, style, object().Size(), shown);
}
void Label::Draw(Painter& painter) {
  Sort(painter);
  TextStyle style = *this;
  style.color = color;
  painter.Text(text, style, object().LocalRect(), shown);
}

}  // namespace engine
