// When it reaches the hero, a reel spins over the passive weapons that he can still gain or raise, or over
// gold.
#include "battle/level_events/base_level_event.h"
#include "battle/ui/popup_parameters.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "battle/weapons/weapon_types.h"
#include "framework/constants.h"
#include "framework/open_ui.h"
#include "tables/level_tables.h"
#include "tables/weapon_tables.h"
#include "util/random.h"

class EventIntensifier : public BaseLevelEvent {
  static constexpr int32_t Amount = 7;  // places on the reel

  void ProcessEvent() override {
    Utils::UI::OpenUI("UIIntensifierDraw", Utils::UIParameter::UIIntensifierDraw{GetPassiveSkill()});
  }

  // What he holds and can raise, and what the level's pots may still bring. The kinds take turns, and gold
  // joins a single one, so that it always matters when the reel stops.
  static IntList GetPassiveSkill() {
    Hero& hero = *TheBattle().controlHero;
    IntList kinds;
    for (const Ref<BaseWeapon>& weapon : hero.weaponControl->PassiveWeapons)
      if (weapon && !weapon->LevMax()) kinds.push_back(weapon->ID());
    for (const int32_t id : TheBattle().Level->LevelWeapon)
      if (WeaponGroupType(Utils::Table::Load<DRWeapon>(id)->Type) == WeaponGroupType::Passive &&
          !hero.GetWeapon(id))
        kinds.push_back(id);
    if (kinds.size() < 2) kinds.push_back(Const::MarqueeGold);

    IntList offer = Utils::NoRepeatRandom(Amount, kinds);
    for (size_t i = 0; offer.size() < Amount; ++i) offer.push_back(offer[i]);
    return offer;
  }
  DESCRIBE_MORE(BaseLevelEvent)
};
REGISTER(EventIntensifier);
