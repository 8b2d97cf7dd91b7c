#pragma once
// A log, or a bat, that the wall sends straight up the field. It hits every enemy in its way.
#include "battle/projectiles/dart.h"

class RollingWood : public Dart {
 public:
  Ref<Object> WoodFireNode;  // shown while it burns; optional

  // Sends one from each of the first `count` points.
  static void Send(BaseWeapon& weapon, const std::vector<Vec2>& points, int32_t count, int32_t dmg,
                   bool burning);
  DESCRIBE_MORE(Dart, WoodFireNode)
};
