/*
 * Finds the folders for content and saved data, and reads and writes whole files there or
 * elsewhere. Data paths are empty when the launch names no folder. Writing goes through a
 * temporary file that carries the writer's process id, by which RemoveHalfWritten recognizes what
 * an ended process left behind.
 */
#include "engine/core/content.h"

#include <signal.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/core/app.h"
#include "engine/core/atomic_write.h"
#include "engine/core/text.h"

namespace fs = std::filesystem;

namespace engine {

std::string ContentPath(std::string_view path) {
  // Another folder in place of the game's own, for tests and translators.
  if (const char* given = std::getenv("GAME_CONTENT")) return (fs::path(given) / path).string();
  // Searched once and then kept; if the search throws, the next call tries again.
  static const fs::path root = [] {  // the nearest content/ above the program
    std::error_code none;
    for (fs::path at = fs::read_symlink("/proc/self/exe", none).parent_path();; at = at.parent_path()) {
      for (auto* below : {"content", "share/game/content"})
        if (fs::is_directory(at / below, none)) return at / below;
      if (at == at.parent_path())
        throw std::runtime_error("there is no folder 'content' beside or above the program");
    }
  }();
  return (path.empty() ? root : root / path).string();
}
std::string DataPath(std::string_view path) {
  const std::string& root = App::Current().launch.data;
  return root.empty() ? "" : (fs::absolute(root) / path).string();
}

std::optional<std::string> ReadFile(const std::string& path) {
  std::error_code none;
  if (!fs::is_regular_file(path, none)) return {};
  std::ifstream in(path, std::ios::binary);
  std::ostringstream out;
  out << in.rdbuf();
  // An empty file still gives an empty string, because copying nothing marks `out` as failed, not
  // `in`.
  if (!in) return {};
  return std::move(out).str();
}
void WriteFile(const std::string& path, std::string_view bytes) { WriteAtomically(path, bytes, {}); }
void RemoveHalfWritten() {
  // Collected first, so that the folders do not change during the walk.
  std::vector<fs::path> left;
  std::error_code none;
  for (fs::recursive_directory_iterator at(DataPath(""), none), end; at != end; at.increment(none)) {
    const fs::path& file = at->path();
    // For "a.json.123.new" the stem is "a.json.123", its extension ".123", and the writer 123.
    const int writer = ParseOr0(fs::path(file.stem()).extension().string().substr(0, 12).erase(0, 1));
    // Signal 0 only asks whether the process exists. ESRCH means that it is gone; a living
    // writer's file stays.
    if (file.extension() == ".new" && writer > 0 && kill(writer, 0) != 0 && errno == ESRCH)
      left.push_back(file);
  }
  for (auto& file : left) fs::remove(file, none);
}

}  // namespace engine
