#pragma once
// In the guild hall, on the player's own hero: finds the member who walks close enough to be greeted.
#include "framework/objects/component_base.h"

class Hero;

class GuildHeroCheck : public GameComponent {
 public:
  bool mainHero = false;  // on other heroes it does nothing
  float checkDisSqr = 2.25f;
  std::vector<Ref<Hero>> guildHeros;  // the members in the hall, which keeps this list current

  Event<Hero*> OnNearHeroEvent;  // every fifth frame, with the nearest member or null
  DESCRIBE(mainHero, checkDisSqr)

 private:
  void Update() override;
};
