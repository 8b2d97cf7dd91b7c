// A gate on the track of the parkour mode. It gives a weapon or a buff to the hero who runs through it.
#include "battle/drops/pickups.h"
#include "battle/effects/effect.h"
#include "battle/units/hero.h"
#include "battle/waves/field_events.h"
#include "framework/loading/table_pictures.h"
#include "tables/enemy_tables.h"
#include "tables/weapon_tables.h"

class ParkourEvent : public Effect, public IParkourEvent {
 public:
  Ref<Object> normalRoot, pickedRoot;
  Ref<engine::Image> Icon;

  void InitData(int32_t id, ParkourItemType type) override {
    SetVisible(true);
    ShowPicked(false);
    weapnTable = type == ParkourItemType::Weapon ? Utils::Table::Load<DRWeapon>(id) : Row<DRWeapon>();
    buffTable = type == ParkourItemType::Buff ? Utils::Table::Load<DRBuff>(id) : Row<DRBuff>();
    if (weapnTable)
      SetPicture(*Icon, *weapnTable, "Icon");
    else if (buffTable)
      SetPicture(*Icon, *buffTable, "Icon");
    else
      Clear();
  }

  void CustomUpdate(float /*elapsed*/) override {
    Hero* hero = TheBattle().controlHero.Get();
    if (!hero || (hero->lastPickParkourTime > 0 && Now().game <= hero->lastPickParkourTime + kPickPause))
      return;
    const auto& box = Get<engine::BoxCollider>();
    const Vec2 to_hero = hero->object().Position() - object().Position();
    const Vec2 inBox = to_hero - box.offset;
    if (box.Enabled() && std::abs(inBox.x) <= box.size.x / 2 && std::abs(inBox.y) <= box.size.y / 2) {
      hero->lastPickParkourTime = Now().game;
      Pick();
    }
    if (std::abs(to_hero.y) > kOutOfReach) Clear();
  }

 private:
  static constexpr double kPickPause = 1;  // seconds: of two gates side by side he gets one
  static constexpr float kOutOfReach = 20;

  void Pick() {
    if (buffTable) InBattle<Pickups>().PickBuff(buffTable->Id);
    if (weapnTable) InBattle<Pickups>().PickWeapon(weapnTable, true);
    ShowPicked(true);
  }
  void ShowPicked(bool picked) {
    normalRoot->SetActive(!picked);
    pickedRoot->SetActive(picked);
    Get<engine::BoxCollider>().SetEnabled(!picked);
  }

  Row<DRWeapon> weapnTable;
  Row<DRBuff> buffTable;
  DESCRIBE_MORE(Effect, normalRoot, pickedRoot, Icon)
};
REGISTER(ParkourEvent);
