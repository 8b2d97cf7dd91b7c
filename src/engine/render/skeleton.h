#pragma once
// A cut-out figure: its parts are child objects with sprites, animated by named motions. Works in the world
// and, scaled by 100, in the interface.
#include "engine/assets/template.h"
#include "engine/render/animated.h"
#include "engine/render/motion.h"
#include "engine/render/sprite_renderer.h"

namespace engine {

class Skeleton : public Animated, public Layered {
 public:
  Asset<MotionSet> data;
  std::string skin;
  Color color;  // of the whole figure
  bool grey = false;
  Color fill{0, 0, 0, 0};               // mixed over it by its alpha: hit flashes
  void SetSkin(std::string_view name);  // unknown ones do nothing
  void SetAttachment(std::string_view part, const std::string& sprite);  // empty: shows nothing there
  std::string First() const override;
  DESCRIBE_MORE(Animated, sorting, order, data, skin, color, grey, fill)

 private:
  Entry Find(std::string_view name) const override;
  void Show(int index, float time) override;
  void OnCreate() override;
  void Draw(Painter& painter) override;
  Poser& Bound();
  Poser poser_;
  std::vector<Ref<SpriteRenderer>> pictures_;
};

}  // namespace engine
