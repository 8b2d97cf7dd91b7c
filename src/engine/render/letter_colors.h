#pragma once
// Colours of letters that the game shows as others, whoever names them.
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
