/*
 * Sets two bars as fractions of needExp; a needExp not above zero, or any NaN, leaves both
 * unchanged.
 */
#include "ui/framework/experience_scrollbar.h"

REGISTER(ExperienceScrollbar);

void ExperienceScrollbar::SetValue(float ownExp, float needExp, float changeValue, float addValue) {
  if (!(needExp > 0) || std::isnan(ownExp + changeValue + addValue)) return;
  OriginalScrollbar->fill = needExp <= ownExp + changeValue ? 0 : ownExp / needExp;
  GreenScrollbar->fill = std::clamp(addValue / needExp, 0.0f, 1.0f);
}
