#pragma once
// Loads and rasterises what the level is known to show (its enemies, the heroes' projectiles, the drops)
// behind the loading view, so that no frame of the fight has to.
#include "framework/base.h"

class Battle;

Task<> PrepareLevelArt(Battle& battle);
