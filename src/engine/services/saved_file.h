#pragma once
// A file that holds a player's progress, and so must never be lost. Beside NAME lie:
//
//   NAME.backup       the last good copy, synced to the disk in the background to survive a power cut
//   NAME.unreadable   a damaged file, which is moved aside and never overwritten (then -2, -3, …); also what
//                     another version has written, if this one cannot take over all of it
//
// Only the player's own account can read them.
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// What was found damaged in this run, in App::State. The game tells the player, and clears the list.
struct DamagedSaves {
  struct Entry {
    std::string path;
    bool restored;  // from the backup; otherwise its content is lost
  };
  std::vector<Entry> untold;
};

class SavedFile {
 public:
  explicit SavedFile(std::string path) : path_(std::move(path)) {}  // with "" nothing is read or written

  // Calls `parse` with the file's text. If that throws, or the file cannot be opened, sets the file aside and
  // tries the backup. Returns false when there is nothing usable. `parse` must change nothing when it throws.
  bool Read(const std::function<void(const std::string& text)>& parse);
  // Replaces the file atomically, without waiting for the disk. Throws on failure.
  void Write(std::string_view text);

  std::optional<std::string> ReadBackup() const;
  // Until the next Write there is none: after one that has deleted what must never be restored.
  void DropBackup();
  void KeepAside(std::string_view text);  // as an unreadable file
  // For damage that shows only after Read: keeps `text` aside, and reports it.
  void ReportDamage(std::string_view text, bool restored);

 private:
  void SetAside(const std::string& file);
  void Report(bool restored) const;

  std::string path_;
  bool locked_ = false;  // a damaged file could not be set aside, so nothing is written
};

}  // namespace engine
