// A line for developers that counts what is on the field.
#include "battle/core/batch_render.h"
#include "battle/core/battle_entity_pool.h"
#include "battle/drops/drop_item_manager.h"
#include "battle/scene/targets.h"
#include "battle/waves/enemies_spawn.h"
#include "engine/core/text.h"
#include "framework/build_settings.h"
#include "ui/screens/battle/hud/hud_part.h"

class BattleDebugOverlay : public HudPart {
 public:
  // The build setting is read once, here; afterwards the object's own active state tells whether
  // the line is wanted.
  void InitData() override { object().SetActive(App::State<BuildSettings>().GM); }

  void UpdateGameSecond() override {
    // Spares other builds the counting and formatting every second.
    if (!object().Active()) return;
    const Battle& battle = TheBattle();
    // Each figure has its own source: the spawner's child objects, the drop manager, the pool's
    // active counter, the batch renderer and the list of visible targets. They are not derived
    // from one another, so they can differ.
    Get<Label>().text = engine::Format("all:{0} g:{1} m:{2} r:{3} v:{4}",
                                       {std::to_string(battle.enemiesSpawn->object().children().size()),
                                        std::to_string(battle.dropItemMng->Count()),
                                        std::to_string(BattleEntityPool::Instance()->nEnemyActiveNums),
                                        std::to_string(BatchRender::Instance()->RealMonsterRenderCount()),
                                        std::to_string(InBattle<Targets>().visibleObjectList.size())});
  }
  DESCRIBE()
};
REGISTER(BattleDebugOverlay);
