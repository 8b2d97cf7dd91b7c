/*
 * Keeps one record in a save file, looking on load first in the file, then in the settings, and
 * writing the current Data if neither has it.
 */
#include "framework/storage/storage.h"

#include "engine/core/stored.h"
#include "engine/services/settings.h"
#include "framework/storage/device_file.h"

REGISTER(StorageComonent);

namespace {
struct StorageFile : engine::SavedFile {
  StorageFile() : SavedFile(engine::DataPath("SaveData.dat")) {}
};
}  // namespace

void StorageComonent::SaveGame() {
  KeepFile(App::State<StorageFile>(), engine::WriteRecord(Data), "DiskFull SaveGame");
}
void StorageComonent::LoadGame() {
  auto parse = [this](const std::string& text) {
    // Read into a fresh record, so Data changes only after reading has finished.
    localStorageData read;
    engine::ReadStored(text, read);
    Data = read;
  };
  if (App::State<StorageFile>().Read(parse)) return;
  const std::string old = App::State<engine::Settings>().Get("SaveData", "");  // where it used to be
  if (old.empty()) return SaveGame();
  parse(old);
}
