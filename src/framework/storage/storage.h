#pragma once
// A small record in a file of its own on the device. The player's progress is not kept here.
#include "framework/client_entry.h"

struct localStorageData {
  std::string PlayerName = "Test";
  DESCRIBE(PlayerName)
};

class StorageComonent : public IGameFrameworkComponent {
 public:
  localStorageData Data;
  void SaveGame();
  void LoadGame();  // writes the record when there is none yet
  DESCRIBE()
};

namespace ClientEntry {
inline Ref<StorageComonent> Storage() { return Find<StorageComonent>(); }
}  // namespace ClientEntry
