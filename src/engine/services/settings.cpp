/*
 * Holds named values as text in memory and stores them as one record in a SavedFile. The
 * constructor loads them; for the checksummed kind a wrong sum throws inside the parser, which
 * makes SavedFile set the file aside and try the backup. Changes only mark the values as changed
 * until Save writes them.
 */
#include "engine/services/settings.h"

#include "engine/core/app.h"
#include "engine/core/content.h"
#include "engine/core/text.h"

namespace engine {

static const std::string kChecksum = "#checksum";

static std::string ChecksumOf(const TextMap& values) {  // FNV-1a
  uint64_t sum = 0xcbf29ce484222325;
  for (char c : WriteRecord(values)) sum = (sum ^ uint8_t(c)) * 0x100000001b3;
  return std::to_string(sum);
}

StoredValues::StoredValues(const char* file, Guarding guarding) : file_(DataPath(file)), guarding_(guarding) {
  file_.Read([this](const std::string& text) {
    TextMap all;
    ReadRecord(text, all);
    const std::string stated = all.Get(kChecksum);
    // The sum was computed before its own entry was added, so that entry must go before computing
    // it again.
    all.Erase(kChecksum);
    // A file from before there were checksums has no backup either.
    const bool checked = guarding_ == kChecksummed && (!stated.empty() || file_.ReadBackup());
    if (checked && stated != ChecksumOf(all)) throw std::runtime_error("wrong checksum");
    // Comes last, so that a throw above leaves values_ untouched for the attempt with the backup.
    values_ = {all.begin(), all.end()};
  });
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
  // Setting an equal text does not count as a change, and so causes no write.
  if (auto* old = Find(name); old && *old == text) return;
  values_[name] = std::move(text);
  changed_ = true;
}
void StoredValues::Remove(const std::string& name) { changed_ |= values_.erase(name) > 0; }

void StoredValues::Save() {
  if (!changed_) return;
  TextMap all;
  for (auto& [name, value] : values_) all.Append() = {name, value};
  if (guarding_ == kChecksummed) all.Set(kChecksum, ChecksumOf(all));
  Guard("saving", [&] {
    file_.Write(WriteRecord(all));
    // Reached only if Write did not throw; after a failure the next Save tries again.
    changed_ = false;
  });
}

}  // namespace engine
