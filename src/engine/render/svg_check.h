#pragma once
// The picture library trusts the numbers in an SVG: with huge ones it hangs or takes all memory.
#include <string_view>

namespace engine {

bool HasSaneNumbers(std::string_view svg);

}  // namespace engine
