#pragma once
// An arrow below a weapon that points where the move stick last pointed.
#include "framework/objects/component_base.h"

class DirectionInstruct : public GameComponent {
 public:
  // In parkour mode both say "up", whatever the stick does.
  float Angle() const;
  Vec2 Dir() const;

 private:
  void Update() override;

  Vec2 lastDir{1, 0};
  DESCRIBE()
};
