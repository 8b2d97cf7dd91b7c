#pragma once
// What the player may use in a battle, and the two things that battles remember about him: the double speed
// switch and the levels he has fought.
#include "data/heroes/actor_attribute.h"
#include "data/levels/level_rules.h"

float GetAdPrivilegeAdd(ActorAttribute attribute);  // the bonus of the privileges earned by watching videos

// Per day. The embedded server shares these two.
int32_t DiamondBoxLimit();
int32_t ADResurrectionCount();

int32_t ADIntensifierDrawCount();
int32_t SuppressingFiresLeft();  // today

// Whether the player has switched the double speed off for this level type. Chip and pet levels share one
// switch; the challenge modes have none.
bool GetLevSpdUpClose(LevelType type);
void SetLevSpdUpClose(LevelType type, bool close);

void EnterNormalLevel(int32_t level);  // records on the server that this level has been fought
