#pragma once
// Replaces colours of letters, whichever text or template names them: for those that cannot be read on a
// game's backgrounds.
#include <utility>
#include <vector>

#include "engine/core/math.h"

namespace engine {

struct LetterColors {
  std::vector<std::pair<Color, Color>> replaced;  // named → shown

  Color Shown(Color named) const {  // keeps its alpha
    for (const auto& [from, to] : replaced)
      if (from == Color{named.r, named.g, named.b}) return {to.r, to.g, to.b, named.a};
    return named;
  }
};

}  // namespace engine
