#pragma once
// What the weapons of the blade family share.
#include "battle/projectiles/quarry.h"

inline constexpr float kHeavyBlowShake = 0.15f;  // of the camera
