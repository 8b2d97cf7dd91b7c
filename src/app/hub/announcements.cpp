#include "app/hub/announcements.h"

#include "engine/core/text.h"
#include "engine/services/localization.h"
#include "protocol/flat_json.h"

namespace {

struct Constant {
  int32_t Version = 0;
  DESCRIBE(Version)
};

template <class T>
std::optional<T> LastOfThisVersion(const std::string& json) {
  std::optional<T> last;
  for (auto& [name, text] : ReadTexts(json)) {
    T entry;
    engine::ReadRecord(text, entry);
    if (CheckVersion(entry.Version)) last = entry;
  }
  return last;
}

}  // namespace

bool CheckVersion(const IntList& version) {
  const int32_t mine = App::State<BuildSettings>().clientVersion;
  return version.size() >= 2 && mine >= version[0] && mine <= version[1];
}

void Announcements::GetAnnouncementJsonData(const std::string& json) {
  if (auto found = LastOfThisVersion<AnnouncementData>(json)) CurAnnouncement = found;
}

std::string Announcements::GetAnnouncementContent() const {
  if (!CurAnnouncement) return "";
  switch (App::State<engine::Localization>().Current()) {
    case engine::Language::ChineseSimplified:
      return CurAnnouncement->CN;
    case engine::Language::ChineseTraditional:
      return CurAnnouncement->TW;
    case engine::Language::Japanese:
      return CurAnnouncement->JP;
    case engine::Language::Korean:
      return CurAnnouncement->KR;
    default:
      return CurAnnouncement->EN;
  }
}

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
      if (kind == (ios ? 2 : 1) || kind == (ios ? 4 : 3)) engine::ReadRecord(text, constant);
      if (kind == (ios ? 2 : 1)) least = constant.Version;
      if (kind == (ios ? 4 : 3)) App::State<GameConstants>().LinkServerType = constant.Version == 1;
    }
  });
  return least;
}
