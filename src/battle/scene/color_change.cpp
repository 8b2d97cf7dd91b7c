/*
 * Tints the listed sprites and skeletons for night or day. Any other time gives them the default
 * Color, and empty entries are skipped.
 */
#include "battle/scene/color_change.h"

REGISTER(ColorChange);

Color ColorChange::GetColor(TimeType type) const {
  if (type == TimeType::Night) return NightColor;
  return type == TimeType::Day ? DayColor : Color();
}

void ColorChange::Change(TimeType type) {
  for (const auto& sprite : sprites)
    if (sprite) sprite->color = GetColor(type);
  for (const auto& skeleton : skeletons)
    if (skeleton) skeleton->color = GetColor(type);
}
