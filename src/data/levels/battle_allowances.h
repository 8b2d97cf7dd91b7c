#pragma once
// What the player may use in a battle, from the constant table and from the bonuses that he owns, and the two
// things that battles remember about him: the double speed switch and the levels he has fought.
#include "data/heroes/actor_attribute.h"
#include "data/levels/level_rules.h"

int32_t GetHeroData(ActorAttribute attribute);      // the hero model's total, truncated
float GetAdPrivilegeAdd(ActorAttribute attribute);  // the bonus of the privileges earned by watching videos

int32_t DiamondBoxLimit();      // per day
int32_t AdBombCount();          // on top of the level's own
int32_t AdMagnetCount();        // on top of the level's own
int32_t ADResurrectionCount();  // per day
int32_t ADSkillTurnTableCount();
int32_t ADIntensifierDrawCount();
int32_t SuppressingFiresLeft();      // today
float ResurrectionInvincibleTime();  // whole seconds

// Whether the player has switched the double speed off for this level type. Chip and pet levels share one
// switch; the challenge modes have none.
bool GetLevSpdUpClose(LevelType type);
void SetLevSpdUpClose(LevelType type, bool close);

void EnterNormalLevel(int32_t level);  // records on the server that this level has been fought
