#pragma once
// Introduces a kind of enemy when the player meets it for the first time.
#include "util/table.h"

struct DREnemy;

// Notes the kind as met and shows its tip, unless the handbook hides it or the player has muted tips for
// today.
void CheckNewEnemy(Row<DREnemy> enemy);
