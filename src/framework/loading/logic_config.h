#pragma once
// Two documents of the package: the folders of the pictures that table columns name, and free texts for the
// client by key.
#include <string>
#include <unordered_map>

#include "framework/client_entry.h"

class LogicConfigComponent : public IGameFrameworkComponent {
 public:
  std::unordered_map<std::string, TextMap> TableResource;  // class of rows → column → folder
  TextMap ClientConst;

  // "000", with a line in the log: no such key. Unused: nothing in the game calls these two.
  std::string GetClientConstString(const std::string& key) const;
  double GetClientConstNumber(const std::string& key) const;

  void OnInitComponent() override;
  void ParseTableResource(const std::string& json);
  void ParseClientCount(const std::string& json);
  DESCRIBE()
};

namespace ClientEntry {
inline Ref<LogicConfigComponent> LogicConfig() { return Find<LogicConfigComponent>(); }
}  // namespace ClientEntry
