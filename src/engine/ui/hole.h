#pragma once
// A dark cover with a round hole, which a tutorial shows over everything but the button that it explains. It
// takes every tap, also those in the hole.
#include "engine/ui/graphic.h"

namespace engine {

class Hole : public Graphic {
 public:
  Vec2 centre;  // from the middle of its object
  float radius = 100;
  Hole() { color = {0, 0, 0, 180}; }
  void Draw(Painter& painter) override;
  DESCRIBE_MORE(Graphic, centre, radius)
};

}  // namespace engine
