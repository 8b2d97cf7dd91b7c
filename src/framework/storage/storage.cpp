#include "framework/storage/storage.h"

#include "engine/services/settings.h"
#include "framework/storage/device_file.h"

REGISTER(StorageComonent);

static constexpr const char* kFile = "SaveData.dat";

void StorageComonent::SaveGame() { KeepFile(kFile, engine::WriteRecord(Data), "DiskFull SaveGame"); }
void StorageComonent::LoadGame() {
  std::string text = engine::ReadFile(engine::DataPath(kFile)).value_or("");
  if (text.empty()) text = App::State<engine::Settings>().Get("SaveData", "");  // where it used to be
  if (text.empty()) return SaveGame();
  localStorageData read;
  engine::ReadRecord(text, read);
  Data = read;
}
