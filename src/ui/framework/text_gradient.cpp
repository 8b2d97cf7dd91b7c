/*
 * Draws the label's text with a callback that asks Shade for the colour at each position. Shade
 * mixes the two neighbouring gradient colours and then blends the result with the letter's own.
 */
#include "ui/framework/text_gradient.h"

REGISTER(UI_TextGradient);

Color UI_TextGradient::Shade(Color letter, Vec2 position) const {
  if (EffectGradient.empty()) return letter;
  const float along = (GradientType == GradientType::Horizontal ? position.x : position.y) - Offset;
  const size_t last = EffectGradient.size() - 1;
  // With three colours, 0.75 along gives 1.5: halfway between the second and the third.
  const float key = std::clamp(along, 0.0f, 1.0f) * float(last);
  const auto before = size_t(key);
  // At the far end, or with a single colour, there is no next one, so the last is mixed with
  // itself.
  const Color shade =
      Lerp(EffectGradient[before], EffectGradient[std::min(before + 1, last)], key - float(before));
  if (BlendMode == GradientBlend::Override) return shade;
  if (BlendMode == GradientBlend::Multiply) return letter * shade;
  // The sum is an int and is capped: 200 + 100 gives 255, where a plain uint8_t would wrap to 44.
  auto add = [](uint8_t a, uint8_t b) { return uint8_t(std::min(255, a + b)); };
  return {add(letter.r, shade.r), add(letter.g, shade.g), add(letter.b, shade.b), add(letter.a, shade.a)};
}

void UI_TextGradient::Draw(engine::Painter& painter) {
  Sort(painter);
  engine::TextStyle style = *this;
  style.color = color;
  painter.Text(text, style, object().LocalRect(), shown,
               [this](Color letter, Vec2 position) { return Shade(letter, position); });
}
