// Put on a part of the battle's interface that the rotary-cutter mode does without.
#include "battle/battle.h"
#include "framework/objects/component_base.h"

class LevelTypeObject : public GameComponent {
 public:
  void CpnAwake() override {
    const Ref<Battle> battle = Battle::Instance();
    if (battle && battle->gameMode == GameMode::RotaryCutter) Hide();
  }
  DESCRIBE()
};
REGISTER(LevelTypeObject);
