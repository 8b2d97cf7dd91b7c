#pragma once
// Puts right the times that a device's wrong clock has left in the player's records.
#include <cstdint>
#include <string>

namespace localserver {

// In the JSON of a record, each time between `now` and `latest` becomes `now`: since then nothing can have
// happened. Times at which something ends stay, except for what began under the wrong clock: that ends
// correspondingly earlier. What was to come again later comes now.
std::string WithoutFutureTimes(const std::string& record, int64_t now, int64_t latest);

}  // namespace localserver
