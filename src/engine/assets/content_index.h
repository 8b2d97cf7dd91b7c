#pragma once
// Index of the files of one kind below content/, which resolves names given without their folders.
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

class ContentIndex {
 public:
  void Add(std::string path) { by_name_[path.substr(path.rfind('/') + 1)].push_back(std::move(path)); }
  // Resolves a name: in the folder of `near`, else as a full path, else as the only path that ends with it.
  // Returns "" when there is none; throws when it is ambiguous.
  std::string Find(std::string_view name, std::string_view near = "") const;
  // Like Find, but a bare name means the file anywhere below `folder` if there is one.
  std::string FindPreferring(std::string_view name, std::string_view folder) const;
  std::vector<std::string> All() const;  // sorted

  // What content/ holds; paths are without their extension. Read once: content does not change.
  static const ContentIndex& Templates();
  static const ContentIndex& Pictures();  // .svg .png .jpg

 private:
  std::unordered_map<std::string, std::vector<std::string>> by_name_;
};

}  // namespace engine
