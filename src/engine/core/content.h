#pragma once
// Where files lie. The game's content is found in the source tree and beside an installed program alike; what
// a player changes goes to the data folder of the run.
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Absolute paths below content/ and below the run's data folder. The latter is "" when the run has none.
std::string ContentPath(std::string_view path = "");
std::string DataPath(std::string_view path = "");

std::optional<std::string> ReadFile(const std::string& path);  // whole; nothing when there is none
// Replaces the file in one step, folders made as needed: a killed process leaves the old or the new one.
// Throws when it cannot.
void WriteFile(const std::string& path, std::string_view bytes);
// Removes what processes that were killed while they wrote have left in the data folder.
void RemoveHalfWritten();

}  // namespace engine
