#include "engine/services/settings.h"

#include <sys/stat.h>

#include "engine/core/app.h"
#include "engine/core/content.h"
#include "engine/core/text.h"

namespace engine {

StoredValues::StoredValues(const char* file, Readers readers) : path_(DataPath(file)), readers_(readers) {
  const auto text = path_.empty() ? std::nullopt : ReadFile(path_);
  if (!text) return;
  TextMap all;
  try {
    ReadRecord(*text, all);
  } catch (const std::exception&) {  // whose text would quote the file
    LogError(path_ + " cannot be read; it begins afresh");
    return;
  }
  for (auto& [name, value] : all) values_[name] = value;
}

const std::string* StoredValues::Find(const std::string& name) const {
  const auto it = values_.find(name);
  return it == values_.end() ? nullptr : &it->second;
}
void StoredValues::Read(const Type& type, void* to, const std::string& text) {
  try {
    ReadText(type, to, text);
  } catch (const std::exception&) {
  }
}
void StoredValues::SetText(const std::string& name, std::string text) {
  if (auto* old = Find(name); old && *old == text) return;
  values_[name] = std::move(text);
  changed_ = true;
}
void StoredValues::Remove(const std::string& name) { changed_ |= values_.erase(name) > 0; }

void StoredValues::Save() {
  if (!changed_ || path_.empty()) return;
  TextMap all;
  for (auto& [name, value] : values_) all.Append() = {name, value};
  const mode_t before = umask(077);
  if (readers_ == kEverybody) umask(before);
  Guard("saving", [&] {
    WriteFile(path_, WriteRecord(all));
    changed_ = false;
  });
  umask(before);
}

}  // namespace engine
