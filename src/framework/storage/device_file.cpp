/*
 * Runs both kinds of write through one try block, so that a standard exception reaches the caller
 * only as false.
 */
#include "framework/storage/device_file.h"

#include "engine/services/events.h"
#include "framework/base.h"

static bool TryToWrite(const std::function<void()>& write, const std::string& fault) {
  try {
    write();
    return true;
  } catch (const std::exception& e) {
    LogWarning(fault + " " + e.what());
    engine::Fire(DiskFull{});
    return false;
  }
}

bool KeepFile(const std::string& name, const std::string& bytes, const std::string& fault) {
  const std::string path = engine::DataPath(name);
  // An empty path counts as success: nothing is written and no DiskFull is fired.
  return path.empty() || TryToWrite([&] { engine::WriteFile(path, bytes); }, fault);
}

bool KeepFile(engine::SavedFile& file, const std::string& bytes, const std::string& fault) {
  return TryToWrite([&] { file.Write(bytes); }, fault);
}
