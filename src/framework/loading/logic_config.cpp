/*
 * Reads two packaged JSON documents when the component starts and keeps them as lookup tables.
 * Each is read and parsed under its own Guard, and the parsers take plain text, so they can also
 * be called with documents from elsewhere.
 */
#include "framework/loading/logic_config.h"

#include "engine/core/text.h"

REGISTER(LogicConfigComponent);

namespace {

struct ConfigJsonFieldPath {
  std::string field, path;
  DESCRIBE(field, path)
};
struct ConfigJson {
  std::string table;
  std::vector<ConfigJsonFieldPath> fieldPaths;
  DESCRIBE(table, fieldPaths)
};
struct ConfigTableResource {
  std::vector<ConfigJson> cfgList;
  DESCRIBE(cfgList)
};
struct ClientText {
  std::string Key, Value;
  DESCRIBE(Key, Value)
};
struct ConfigConstClient {
  std::vector<ClientText> clientList;
  DESCRIBE(clientList)
};

template <class T>
T Document(const std::string& json) {
  T document;
  engine::ReadRecord(json, document);
  return document;
}
std::string Packaged(const std::string& name) {
  const std::string path = engine::ContentPath("Index/Config/" + name);
  // A missing file throws instead of giving empty text. As this happens before the parser is
  // entered, the table it would clear keeps its content.
  if (auto text = engine::ReadFile(path)) return *text;
  throw Missing("document " + path);
}

}  // namespace

void LogicConfigComponent::OnInitComponent() {
  Guard("ConfigTableResource.json", [&] { ParseTableResource(Packaged("ConfigTableResource.json")); });
  Guard("ConfigClientConst.json", [&] { ParseClientCount(Packaged("ConfigClientConst.json")); });
}
void LogicConfigComponent::ParseTableResource(const std::string& json) {
  // Cleared first, so a second document replaces the earlier one instead of being merged into it.
  TableResource.clear();
  for (auto& table : Document<ConfigTableResource>(json).cfgList) {
    TextMap folders;
    // A table T with field Icon and path UI ends up as the folder UI under T and Icon.
    for (auto& f : table.fieldPaths) folders.Set(f.field, f.path);
    TableResource[table.table] = std::move(folders);  // a table that comes twice counts as it came last
  }
}
void LogicConfigComponent::ParseClientCount(const std::string& json) {
  ClientConst.clear();
  for (auto& text : Document<ConfigConstClient>(json).clientList) ClientConst.Set(text.Key, text.Value);
}

std::string LogicConfigComponent::GetClientConstString(const std::string& key) const {
  if (auto* value = ClientConst.Find(key)) return *value;
  LogError(key + " no find in ConfigClientConst.json");
  return "000";
}
double LogicConfigComponent::GetClientConstNumber(const std::string& key) const {
  // An unknown key gives 0, by way of the text "000", and leaves a line in the log. A text that is
  // no number gives 0 too, but without that line.
  return engine::ParseOr0<double>(GetClientConstString(key));
}
