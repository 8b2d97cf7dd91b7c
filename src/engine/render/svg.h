#pragma once
// What an SVG says about itself, read without rasterising it.
#include <string_view>

#include "engine/core/math.h"

namespace engine {

// An attribute of the <svg> element; empty when it has none.
std::string_view SvgAttribute(std::string_view svg, std::string_view name);
// The size that it states; zero when it states none.
Vec2 SvgSize(std::string_view svg);
// The picture library trusts the numbers in an SVG: with huge ones it hangs or takes all memory.
bool HasSaneNumbers(std::string_view svg);

}  // namespace engine
