#pragma once
// Where enemies enter the field: in a formation, or at a free spot above the top of the screen.
#include "battle/waves/spawn_groups.h"

inline constexpr engine::Vec2 kFormationStart{0, 14};

// The position of enemy `index` in a batch of `count`. The formation faces `goal`; a Vertical one stands at
// x = `column`.
engine::Vec2 FormationPosition(const SpawnGroup& group, int32_t index, int32_t count, engine::Vec2 goal,
                               float column);

// Hands out spots at the top of the field, and keeps those of one batch apart.
class BirthPlaces {
 public:
  engine::Vec2 Take(float half_width, float cell_size);
  void Clear() { taken_.clear(); }

 private:
  std::vector<engine::Vec2> taken_;
};
