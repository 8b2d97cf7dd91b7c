// Keeps a part of the HUD at a height of the field, such as just above the wall, on screens of every shape.
#include "battle/battle.h"
#include "battle/scene/scene_camera.h"
#include "framework/objects/component_base.h"

class AtFieldHeight : public GameComponent {
 public:
  float height = 0;  // in the world, of the object's pivot
  DESCRIBE(height)

 private:
  void LateUpdate() override {
    if (!Battle::Instance()) return;
    const Rect view = Battle::LogicCamera()->SteadyView();
    const float unit = App::State<engine::Screen>().Canvas().y / view.size.y;
    object().SetLocalPosition({object().LocalPosition().x, (height - view.mid.y) * unit});
  }
};
REGISTER(AtFieldHeight);
