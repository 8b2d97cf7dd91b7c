#include "data/main/announcements.h"

#include "data/main/versioned_documents.h"
#include "engine/services/localization.h"
#include "framework/build_settings.h"
#include "util/setting.h"
#include "util/time_help.h"

namespace {

constexpr auto kLastShown = Const::LocalSettingKey::LastAnnouncementTime;

int64_t DeviceTime() { return Now().unix_ms / 1000; }

}  // namespace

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

bool Announcements::CheckPopNotice() const {
  if (!CurAnnouncement || IsOpenNotice) return false;
  return CurAnnouncement->Type == InGameEveryTime || (CurAnnouncement->Type == InGameDay && !ShownToday());
}

bool Announcements::ShownToday() const {
  using namespace Utils::TimeHelp;
  const int64_t last = Utils::Setting::Get(kLastShown, int64_t(0));
  return PeriodStart(Period::day, last) == PeriodStart(Period::day, DeviceTime());
}

void Announcements::MarkShown() {
  IsOpenNotice = true;
  Utils::Setting::Set(kLastShown, DeviceTime());
  Utils::Setting::Save();
}
