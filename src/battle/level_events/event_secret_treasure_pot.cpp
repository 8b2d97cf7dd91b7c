// A pot with a passive weapon in it.
#include "battle/drops/pickups.h"
#include "battle/level_events/base_level_event.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/weapon_types.h"
#include "framework/loading/table_pictures.h"
#include "tables/level_tables.h"
#include "tables/weapon_tables.h"

class EventSecretTreasurePot : public BaseLevelEvent {
 public:
  Ref<engine::Image> icon;
  Ref<Object> EffRoot;  // the closed pot

 private:
  static constexpr Vec2 kBurstScale{1.5f, 1.5f};
  static constexpr float kBurstSeconds = 0.1f;

  bool Init() override {
    EffRoot->SetLocalScale(1);
    EffRoot->SetActive(true);
    const Battle& battle = TheBattle();
    weapon = battle.OnPickWeaponEvent ? battle.OnPickWeaponEvent(WeaponGroupType::Passive) : Row<DRWeapon>();
    if (weapon && !weapon->Icon.empty()) SetPicture(*icon, *weapon, "Icon");
    return weapon && battle.enemiesSpawn->WavesTable;
  }
  void Open() override {
    BaseLevelEvent::Open();
    engine::TweenScale(*EffRoot, kBurstScale, kBurstSeconds).Done([this] { EffRoot->SetActive(false); });
  }
  void ProcessEvent() override { InBattle<Pickups>().PickWeapon(weapon, true); }

  Row<DRWeapon> weapon;
  DESCRIBE_MORE(BaseLevelEvent, icon, EffRoot)
};
REGISTER(EventSecretTreasurePot);
