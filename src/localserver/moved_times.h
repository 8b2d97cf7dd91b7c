#pragma once
// Corrects the times in a player's records that were noted while his device showed a wrong date.
#include <cstdint>
#include <string>

namespace localserver {

struct WrongTimes {     // Unix seconds
  int64_t from, until;  // noted after the first and up to the second, the end of the last wrong day
  int64_t latest;       // that day was this one, and all of it happened before this moment
};

// Moves them in the JSON of a record by whole days. What began then also ends so many days earlier or later,
// and what was to come again later comes now.
std::string WithTimesMoved(const std::string& record, const WrongTimes& wrong);

}  // namespace localserver
