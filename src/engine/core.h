#pragma once
// The standard and engine headers that nearly every source needs. Precompiled: changing one rebuilds
// everything.
#include <algorithm>
#include <any>
#include <array>
#include <cmath>
#include <deque>
#include <map>
#include <optional>
#include <set>
#include <span>
#include <unordered_map>
#include <unordered_set>
#include <variant>

#include "engine/async/task.h"
#include "engine/core/app.h"
#include "engine/core/describe.h"
#include "engine/core/event.h"
#include "engine/core/math.h"
#include "engine/core/object.h"
#include "engine/core/ordered_map.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
