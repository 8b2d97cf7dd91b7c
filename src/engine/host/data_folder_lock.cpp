/*
 * Makes the folder, checks that it and its direct subfolders can be used, and then holds an flock
 * on it through a descriptor kept open until destruction.
 */
#include "engine/host/data_folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

namespace engine {

static void RequireWritable(const fs::path& folder) {
  if (access(folder.c_str(), R_OK | W_OK | X_OK) != 0)
    throw std::runtime_error("The folder " + folder.string() +
                             " cannot be written, so nothing could be saved. Choose another with --data.");
}

DataFolderLock::DataFolderLock(const std::string& folder) {
  std::error_code none;
  // A failure here is left to the check below, whose message tells the player what to do.
  fs::create_directories(folder, none);
  RequireWritable(folder);
  for (auto& entry : fs::directory_iterator(folder, none))
    if (entry.is_directory(none) && entry.path().filename() != "lost+found") RequireWritable(entry.path());

  descriptor_ = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  // LOCK_NB fails at once instead of waiting; only EWOULDBLOCK means that another holds the lock.
  if (flock(descriptor_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK)
    return;  // some file systems have no locks
  // The destructor does not run after a throwing constructor.
  close(descriptor_);
  throw std::runtime_error("The game is already running with the folder " + folder +
                           ". Close it, or choose another with --data.");
}

DataFolderLock::~DataFolderLock() { close(descriptor_); }

}  // namespace engine
