#pragma once
// Flip-book animation: shows sprites one after another on the SpriteRenderer or Image of its object.
#include "engine/render/animated.h"
#include "engine/render/painter.h"

namespace engine {

class Sequence : public Animated {
 public:
  struct Strip {
    std::string name;
    std::vector<Sprite> sprites;
    float time = 0.1f;  // seconds for each
    bool loop = false;
    DESCRIBE(name, sprites, time, loop)
  };
  std::vector<Strip> strips;
  std::string First() const override { return strips.empty() ? "" : strips[0].name; }
  DESCRIBE_MORE(Animated, strips)

 private:
  Entry Find(std::string_view name) const override;
  void Show(int index, float time) override;
};

}  // namespace engine
