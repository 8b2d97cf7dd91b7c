#pragma once
// Paths and file access. The game's read-only content is found in the source tree or beside an installed
// program; saves and settings go to the run's data folder.
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Absolute paths below content/ and below the run's data folder. The latter is "" when the run has none.
std::string ContentPath(std::string_view path = "");
std::string DataPath(std::string_view path = "");

// Returns the whole file, or nullopt when it cannot be read. For saves, use saved_file.h.
std::optional<std::string> ReadFile(const std::string& path);
// Replaces the file atomically and creates its folders: a killed process leaves the old or the new file.
// Throws on failure.
void WriteFile(const std::string& path, std::string_view bytes);
// Removes the temporary files that killed processes left in the data folder.
void RemoveHalfWritten();

}  // namespace engine
