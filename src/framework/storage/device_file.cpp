#include "framework/storage/device_file.h"

#include "engine/services/events.h"
#include "framework/base.h"

bool KeepFile(const std::string& name, const std::string& bytes, const std::string& fault) {
  const std::string path = engine::DataPath(name);
  return path.empty() || KeepFileAt(path, bytes, fault);  // empty: this run keeps nothing
}

bool KeepFileAt(const std::string& path, const std::string& bytes, const std::string& fault) {
  try {
    engine::WriteFile(path, bytes);
    return true;
  } catch (const std::exception& e) {
    LogWarning(fault + " " + e.what());
    engine::Fire(DiskFull{});
    return false;
  }
}
