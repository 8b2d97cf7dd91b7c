#pragma once
// Puts right the times that a device's wrong clock has left in the player's records.
#include <cstdint>
#include <string>

#include "engine/core/ordered_map.h"

namespace localserver {

// In the JSON of a record, each time between `now` and `latest` becomes `now`: since then nothing can have
// happened. Times at which something ends stay, except for what began under the wrong clock: that ends
// correspondingly earlier. What was to come again later comes now.
std::string WithoutFutureTimes(const std::string& record, int64_t now, int64_t latest);

// By how many seconds each time of a record was set back; by its JSON pointer.
using TimesSetBack = engine::OrderedMap<std::string, int64_t>;
TimesSetBack Compare(const std::string& before, const std::string& corrected);
// Undoes that, for a date that was right after all, in what the record holds by now. What ends has been used
// for `used` seconds meanwhile; what has happened meanwhile counts as happened today.
std::string WithTimesRestored(const std::string& record, const TimesSetBack& by, int64_t now, int64_t used);

}  // namespace localserver
