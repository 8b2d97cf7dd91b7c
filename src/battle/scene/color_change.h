#pragma once
// Unused: no template of the game has it, and no code calls it.
// Tints pieces of scenery for the time of day.
#include "engine/render/skeleton.h"
#include "engine/render/sprite_renderer.h"
#include "framework/enumerations/battle.h"
#include "framework/objects/component_base.h"

class ColorChange : public ComponentBase {
 public:
  using TimeType = Const::TableDefine::TimeType;

  Color DayColor;
  Color NightColor{128, 128, 128, 255};
  std::vector<Ref<engine::SpriteRenderer>> sprites;
  std::vector<Ref<engine::Skeleton>> skeletons;

  void Change(TimeType type);
  Color GetColor(TimeType type) const;
  DESCRIBE(DayColor, NightColor, sprites, skeletons)
};
