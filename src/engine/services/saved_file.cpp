/*
 * Reads and writes one save together with a backup beside it. Read hands the text to the caller's
 * parser; if that throws, the file is moved aside, the backup is tried, and a good backup is
 * written back as the main file. Write replaces the main file on the calling thread and queues the
 * same text for BackupWriter, whose single thread writes the backup and syncs the main file. Once
 * damaged content could not be put aside, locked_ makes every later Write throw, so that it is not
 * overwritten.
 */
#include "engine/services/saved_file.h"

#include <condition_variable>
#include <filesystem>
#include <map>
#include <mutex>
#include <thread>

#include "engine/core/app.h"
#include "engine/core/atomic_write.h"
#include "engine/core/content.h"

namespace fs = std::filesystem;

namespace engine {
namespace {

std::string BackupOf(const std::string& path) { return path + ".backup"; }

bool IsFile(const std::string& path) {
  std::error_code none;
  return fs::is_regular_file(path, none);
}

std::string FreeNameForDamaged(const std::string& path) {
  std::error_code none;
  std::string name = path + ".unreadable";
  // Counts up to the first free name: "a.unreadable", then "a.unreadable-2", then
  // "a.unreadable-3".
  for (int n = 2; fs::exists(name, none); ++n) name = path + ".unreadable-" + std::to_string(n);
  return name;
}

// Writes backups on a thread of its own, because syncing may take longer than a frame. Of several texts that
// wait for one file, only the newest is written. The end of the run waits for all.
class BackupWriter {
 public:
  ~BackupWriter() {
    {
      const std::lock_guard lock(mutex_);
      // Set under the lock, or the thread could test it just before and then sleep through the
      // wake-up. Run leaves only when nothing waits, so the join also covers the queued texts.
      closing_ = true;
    }
    wake_.notify_one();
    thread_.join();
  }

  // Returns when all that has been queued is written.
  void Finish() {
    std::unique_lock lock(mutex_);
    // An empty queue is not enough: Run empties it before it writes the files.
    idle_.wait(lock, [this] { return !writing_ && waiting_.empty(); });
  }

  void Queue(const std::string& path, std::string_view text) {
    std::unique_lock lock(mutex_);
    waiting_[path] = text;
    // Takes over what the thread left behind, so a failed backup is logged at the next Queue, for
    // whichever file that is.
    const std::string failure = std::exchange(failure_, {});
    lock.unlock();
    wake_.notify_one();
    if (!failure.empty()) LogWarning("no backup: " + failure);
  }

 private:
  void Run() {
    std::unique_lock lock(mutex_);
    for (;;) {
      wake_.wait(lock, [this] { return closing_ || !waiting_.empty(); });
      // Asks for work rather than for closing_, so texts queued before the end are still written.
      if (waiting_.empty()) return;
      // Takes all jobs at once and then lets go of the lock, so Queue need not wait for the disk.
      const auto jobs = std::exchange(waiting_, {});
      writing_ = true;
      lock.unlock();
      std::string failure;
      for (auto& [path, text] : jobs) {
        try {
          WriteAtomically(BackupOf(path), text, {.private_to_user = true, .durable = true});
          SyncToDisk(path);
        } catch (const std::exception& e) {
          // Caught for each job, so one failed file does not keep the others from being written.
          failure = e.what();
        }
      }
      lock.lock();
      failure_ = failure;
      writing_ = false;
      idle_.notify_all();
    }
  }

  std::mutex mutex_;
  std::condition_variable wake_, idle_;
  std::map<std::string, std::string> waiting_;
  std::string failure_;  // for the main thread to log
  bool closing_ = false, writing_ = false;
  // Declared last because members are initialised in order: Run uses the mutex, the conditions and
  // the flags from its first moment.
  std::thread thread_{[this] { Run(); }};
};

}  // namespace

bool SavedFile::Read(const std::function<void(const std::string&)>& parse) {
  if (path_.empty()) return false;
  bool damaged = false;
  auto try_file = [&](const std::string& file) -> std::optional<std::string> {
    // A file that is not there is no damage; on a first run Read returns false and reports
    // nothing.
    if (!IsFile(file)) return {};
    try {
      // value() throws when the file could not be read, which leads to the same handling as a
      // parser that throws.
      const std::string text = ReadFile(file).value();
      parse(text);
      return text;
    } catch (const std::exception&) {  // not logged: it may quote the file, and with it a token
      damaged = true;
      SetAside(file);
      return {};
    }
  };
  if (try_file(path_)) return true;
  const auto backup = try_file(BackupOf(path_));
  if (backup) Guard("restoring a save", [&] { Write(*backup); });
  // Also reports a main file that has vanished while its backup was still good.
  if (damaged || backup) Report(backup.has_value());
  return backup.has_value();
}

void SavedFile::Write(std::string_view text) {
  if (path_.empty()) return;
  if (locked_) throw std::runtime_error("will not overwrite the damaged " + path_);
  WriteAtomically(path_, text, {.private_to_user = true});
  App::State<BackupWriter>().Queue(path_, text);
}

std::optional<std::string> SavedFile::ReadBackup() const {
  return path_.empty() ? std::nullopt : ReadFile(BackupOf(path_));
}

void SavedFile::DropBackup() {
  if (path_.empty()) return;
  // A backup still queued or being written would otherwise reappear after the removal.
  App::State<BackupWriter>().Finish();
  std::error_code failed;
  fs::remove(BackupOf(path_), failed);
  if (failed) LogWarning("the backup stays: " + failed.message());
}

void SavedFile::SetAside(const std::string& file) {
  // Named after the main file even when the backup is the damaged one, so both kinds share one
  // numbering.
  const std::string aside = FreeNameForDamaged(path_);
  std::error_code failed;
  fs::rename(file, aside, failed);
  if (failed) locked_ = true;
  fs::permissions(aside, fs::perms::owner_read | fs::perms::owner_write, failed);
}

void SavedFile::KeepAside(std::string_view text) {
  if (path_.empty()) return;
  try {
    WriteAtomically(FreeNameForDamaged(path_), text, {.private_to_user = true});
  } catch (const std::exception&) {
    // The main file may now hold the only copy of this content, so Write must not replace it.
    locked_ = true;
  }
}

void SavedFile::ReportDamage(std::string_view text, bool restored) {
  if (path_.empty()) return;
  KeepAside(text);
  Report(restored);
}

void SavedFile::Report(bool restored) const {
  LogError(path_ + " cannot be read; " + (restored ? "its backup is used" : "it begins afresh"));
  App::State<DamagedSaves>().untold.push_back({path_, restored});
}

}  // namespace engine
