#pragma once
// What the player may use in a battle, from the constant table and from the bonuses that he owns, and what
// battles remember about him: the double speed switch and the levels he has fought.
#include "data/heroes/actor_attribute.h"
#include "data/levels/level_rules.h"

// The hero model's total, truncated. No source fills the attributes that the allowances below read, so today
// these bonuses are 0. The embedded server does not know them.
int32_t GetHeroData(ActorAttribute attribute);
float GetAdPrivilegeAdd(ActorAttribute attribute);  // the bonus of the privileges earned by watching videos

int32_t DiamondBoxLimit();      // per day
int32_t AdBombCount();          // on top of the level's own
int32_t AdMagnetCount();        // on top of the level's own
int32_t ADResurrectionCount();  // per day
int32_t ADIntensifierDrawCount();
int32_t SuppressingFiresLeft();      // today
float ResurrectionInvincibleTime();  // whole seconds

// Whether the player has switched the double speed off for this level type. Chip and pet levels share one
// switch; some types have none.
bool GetLevSpdUpClose(LevelType type);
void SetLevSpdUpClose(LevelType type, bool close);

void EnterNormalLevel(int32_t level);  // records on the server that this level has been fought

// ---- Unused: nothing in the game calls this
int32_t ADSkillTurnTableCount();
