#pragma once
// The bonuses by which passive weapons raise the figures of their owner and of its other weapons.
#include <array>

#include "engine/core/describe.h"

// All values are percentages, except Amount, which counts units.
ENUM(PassiveType, Invalid, HpUp, ExpUp, GoldUp, AddHpP5S, Duration, Range, PickRange, Speed, ProjectileSpeed,
     Cooldown, DamageUp, ReduceUp, Amount, RotarySpeed);

class PassiveAdditions {
 public:
  float Get(PassiveType type) const { return values_.at(size_t(type)); }
  void Add(PassiveType type, float addition) { values_.at(size_t(type)) += addition; }

  // What an addition adds to a value, and the value with it.
  static float Extra(float value, float addition) { return addition / 100 * value; }
  static float Raised(float value, PassiveType type, float addition) {
    return type == PassiveType::Amount ? value + addition : (addition / 100 + 1) * value;
  }

 private:
  std::array<float, size_t(PassiveType::RotarySpeed) + 1> values_{};
};
