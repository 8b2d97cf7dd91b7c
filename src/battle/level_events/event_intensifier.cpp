// When it reaches the hero, a reel spins over his passive weapons that can still rise, or over gold.
#include "battle/drops/turntables.h"
#include "battle/level_events/base_level_event.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "framework/constants.h"
#include "util/random.h"

class EventIntensifier : public BaseLevelEvent {
  static constexpr int32_t Amount = 7;  // places on the reel

  void ProcessEvent() override { InBattle<Turntables>().SpinReel(GetPassiveSkill()); }

  static IntList GetPassiveSkill() {
    IntList candidates;
    for (const Ref<BaseWeapon>& weapon : TheBattle().controlHero->weaponControl->PassiveWeapons)
      if (weapon && !weapon->LevMax()) candidates.push_back(weapon->ID());
    if (candidates.empty()) return IntList(Amount, Const::MarqueeGold);
    IntList offer = Utils::NoRepeatRandom(std::min(int32_t(candidates.size()), Amount), candidates);
    while (offer.size() < Amount) offer.push_back(Utils::RandomList(candidates));
    return offer;
  }
  DESCRIBE_MORE(BaseLevelEvent)
};
REGISTER(EventIntensifier);
