/*
 * Maps relative paths into one root folder and does file operations there. Each operation goes
 * through GetUsablePathFor, so they all agree on what a path means.
 */
#include "framework/storage/folder_storage.h"

#include <algorithm>

namespace fs = std::filesystem;

FolderStorage::FolderStorage(std::string baseName, const fs::path& basePath) {
  std::erase_if(baseName, [](char c) { return c == '/' || c == '\\' || c == '\0'; });
  root_ = basePath / baseName;
}

std::string FolderStorage::GetUsablePathFor(std::string path, bool createIfNotExisting) const {
  // Backslashes must go first, as some platforms take them for ordinary characters. "..\a\b\"
  // becomes root_/a/b.
  std::ranges::replace(path, '\\', '/');
  // As from a root directory, where ".." leads nowhere: no path leaves the folder.
  std::string full = (root_ / (fs::path("/") / path).lexically_normal().relative_path()).generic_string();
  while (full.size() > 1 && full.ends_with('/')) full.pop_back();
  if (createIfNotExisting) fs::create_directories(fs::path(full).parent_path());
  return full;
}

bool FolderStorage::Exists(const std::string& path) const {
  return fs::is_regular_file(GetUsablePathFor(path));
}

bool FolderStorage::ExistsDirectory(const std::string& path) const {
  return fs::is_directory(GetUsablePathFor(path));
}

void FolderStorage::Delete(const std::string& path) const {
  std::error_code ignored;
  // Exists is true for regular files only, so a directory is left alone here.
  if (Exists(path)) fs::remove(GetUsablePathFor(path), ignored);
}

void FolderStorage::DeleteDirectory(const std::string& path) const {
  // An empty path means the root folder itself, which then goes too.
  if (ExistsDirectory(path)) fs::remove_all(GetUsablePathFor(path));
}

std::vector<std::string> FolderStorage::GetDirectories(const std::string& path) const {
  std::vector<std::string> folders;
  // Throws if the folder is missing. The results already include root_, so passing one back in
  // would nest it twice.
  for (auto& entry : fs::directory_iterator(GetUsablePathFor(path)))
    if (entry.is_directory()) folders.push_back(entry.path().generic_string());
  std::ranges::sort(folders);
  return folders;
}
