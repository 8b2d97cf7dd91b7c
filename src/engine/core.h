#pragma once
// The core headers that nearly every source needs; compiled once for all of them.
#include "engine/async/task.h"
#include "engine/core/app.h"
#include "engine/core/describe.h"
#include "engine/core/event.h"
#include "engine/core/math.h"
#include "engine/core/object.h"
#include "engine/core/ordered_map.h"
#include "engine/core/text.h"
