#pragma once
// Unused: nothing in the game calls it.
// File operations on paths relative to one named folder.
#include <filesystem>
#include <string>
#include <vector>

class FolderStorage {
 public:
  // The folder is basePath/baseName; characters that a file name cannot hold are removed from the name.
  FolderStorage(std::string baseName, const std::filesystem::path& basePath);

  // Accepts both kinds of slashes and returns a path with '/'. Optionally creates the containing folder.
  std::string GetUsablePathFor(std::string path, bool createIfNotExisting = false) const;
  bool Exists(const std::string& path) const;  // a file
  bool ExistsDirectory(const std::string& path) const;
  void Delete(const std::string& path) const;           // a missing file is no error
  void DeleteDirectory(const std::string& path) const;  // with all its contents
  std::vector<std::string> GetDirectories(const std::string& path) const;

 private:
  std::filesystem::path root_;
};
