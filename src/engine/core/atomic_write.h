#pragma once
// The write-then-rename behind WriteFile and SavedFile. Safe on any thread, for different paths.
#include <string>
#include <string_view>

namespace engine {

struct WriteOptions {
  bool private_to_user = false;  // mode 600
  bool durable = false;          // returns only when the file is on the disk
};
// Throws on failure.
void WriteAtomically(const std::string& path, std::string_view bytes, WriteOptions options);
void SyncToDisk(const std::string& file_or_folder);

}  // namespace engine
