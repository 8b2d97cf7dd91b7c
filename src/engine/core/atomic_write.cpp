/*
 * Replaces a file so that its path shows either the old content or all of the new. The bytes go to
 * a second file in the same folder, which a rename then puts in place. If writing or renaming
 * fails, that file is removed and the error thrown.
 */
#include "engine/core/atomic_write.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <system_error>

namespace engine {

static bool WriteAll(int file, std::string_view bytes) {
  // write may take only some of the bytes, or be interrupted by a signal; the loop goes on with
  // the rest.
  while (!bytes.empty()) {
    const ssize_t written = write(file, bytes.data(), bytes.size());
    if (written < 0 && errno != EINTR) return false;
    if (written > 0) bytes.remove_prefix(size_t(written));
  }
  return true;
}

void WriteAtomically(const std::string& path, std::string_view bytes, WriteOptions options) {
  const auto folder = std::filesystem::path(path).parent_path();
  std::filesystem::create_directories(folder);
  const std::string fresh = path + "." + std::to_string(getpid()) + ".new";  // see RemoveHalfWritten
  const int file =
      open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, options.private_to_user ? 0600 : 0666);
  bool good = file >= 0 && WriteAll(file, bytes) && (!options.durable || fsync(file) == 0);
  if (file >= 0 && close(file) != 0) good = false;
  if (!good || rename(fresh.c_str(), path.c_str()) != 0) {
    // Kept first, as unlink can overwrite errno.
    const int reason = errno;
    unlink(fresh.c_str());
    throw std::system_error(reason, std::generic_category(), "cannot write " + path);
  }
  // The rename changes the folder, so that must reach the disk too.
  if (options.durable) SyncToDisk(folder);
}

void SyncToDisk(const std::string& file_or_folder) {
  const int file = open(file_or_folder.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return;
  fsync(file);
  close(file);
}

}  // namespace engine
