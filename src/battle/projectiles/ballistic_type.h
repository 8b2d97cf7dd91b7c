#pragma once
#include "engine/core/describe.h"

// The path of a projectile: straight, homing, a spiral, homing with inertia, a wave. Rule (arrow-shaped rows)
// and OpenFire (random spray) are ways to launch straight ones.
ENUM(BallisticType, Normal = 0, Tracking = 1, Curve = 2, CurveTracking = 3, Rule = 4, Wave = 5, OpenFire = 6);
