#pragma once
// Unused: no template of the game has it, and no code calls it.
// A label whose letters take their colours from a gradient across the whole text. For two colours from top to
// bottom, a plain label's `bottom` is enough.
#include "engine/ui/graphic.h"
#include "framework/base.h"

ENUM(GradientType, Horizontal, Vertical);
ENUM(GradientBlend, Override, Add, Multiply);

class UI_TextGradient : public engine::Label {
 public:
  // The blended colour at a position in the text, from (0, 0) at its lower left to (1, 1).
  Color Shade(Color letter, Vec2 position) const;

  ::GradientType GradientType = GradientType::Horizontal;
  GradientBlend BlendMode = GradientBlend::Multiply;
  float Offset = 0;
  std::vector<Color> EffectGradient{{0, 0, 0, 255}, {}};  // evenly spaced
  DESCRIBE_MORE(Label, GradientType, BlendMode, Offset, EffectGradient)

 private:
  void Draw(engine::Painter& painter) override;
};
