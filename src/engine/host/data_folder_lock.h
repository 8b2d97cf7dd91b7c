#pragma once
// Claims the data folder for this process: two copies of the game would undo each other's saves. The system
// releases the lock however the process ends.
#include <string>

namespace engine {

class DataFolderLock {
 public:
  // Creates the folder. Throws a message for the player when it is in use or cannot be written.
  explicit DataFolderLock(const std::string& folder);
  DataFolderLock(const DataFolderLock&) = delete;
  ~DataFolderLock();

 private:
  int descriptor_;
};

}  // namespace engine
