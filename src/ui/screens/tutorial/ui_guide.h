#pragma once
// The screen that hosts the view of the current tutorial step, above all others.
#include "framework/base.h"

// The widget that the tutorial points at; a tap on its middle follows the step. Null while no step is ready
// for a tap.
Ref<Object> GuidePointsAt();
