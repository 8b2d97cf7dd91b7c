/*
 * Reads the operator's JSON: the server state by client version, the constants by numbered
 * entries, of which each platform has its own pair. Reading the constants also sets LinkServerType
 * as a side effect.
 */
#include "app/hub/announcements.h"

#include "engine/core/text.h"
#include "protocol/flat_json.h"

namespace {

struct Constant {
  int32_t Version = 0;
  DESCRIBE(Version)
};

}  // namespace

std::optional<ServerStateData> GetServerStateData(const std::string& json) {
  return LastOfThisVersion<ServerStateData>(json);
}

int32_t GetServerConstData(const std::string& json) {
  const bool ios = App::State<BuildSettings>().platfrom == PlatformType::IOS;
  int32_t least = INT32_MAX;
  Guard("server constants", [&] {
    for (auto& [name, text] : ReadTexts(json)) {
      Constant constant;
      const int32_t kind = engine::ParseOr0(name);
      // On iOS, entry 2 with Version 105 and entry 4 with Version 1 return 105 and turn
      // LinkServerType on. Elsewhere 1 and 3 take these parts, and other entries are skipped.
      if (kind == (ios ? 2 : 1) || kind == (ios ? 4 : 3)) engine::ReadRecord(text, constant);
      if (kind == (ios ? 2 : 1)) least = constant.Version;
      if (kind == (ios ? 4 : 3)) App::State<GameConstants>().LinkServerType = constant.Version == 1;
    }
  });
  return least;
}
