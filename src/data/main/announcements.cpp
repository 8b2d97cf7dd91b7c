/*
 * Keeps the operator's announcement for this client version, picks its text by language and
 * decides whether it pops up. GetAnnouncementJsonData has to run first: without an announcement
 * the text is empty and CheckPopNotice is false. MarkShown records the showing twice, as a flag
 * for this run and as a saved time for the day.
 */
#include "data/main/announcements.h"

#include "data/main/versioned_documents.h"
#include "engine/services/localization.h"
#include "framework/build_settings.h"
#include "util/setting.h"
#include "util/time_help.h"

namespace {

using engine::Language;

constexpr std::pair<Language, std::string AnnouncementData::*> kTexts[] = {
    {Language::ChineseSimplified, &AnnouncementData::CN},
    {Language::ChineseTraditional, &AnnouncementData::TW},
    {Language::Japanese, &AnnouncementData::JP},
    {Language::Korean, &AnnouncementData::KR}};

constexpr auto kLastShown = Const::LocalSettingKey::LastAnnouncementTime;

int64_t DeviceTime() { return Now().unix_ms / 1000; }

}  // namespace

void Announcements::GetAnnouncementJsonData(const std::string& json) {
  // A document with no entry for this version leaves the earlier announcement in place.
  if (auto found = LastOfThisVersion<AnnouncementData>(json)) CurAnnouncement = found;
}

std::string Announcements::GetAnnouncementContent() const {
  if (!CurAnnouncement) return "";
  // English has no row in kTexts; it is reached through the fallback, as is a translation left
  // empty.
  for (const auto& [language, text] : kTexts)
    if (language == App::State<engine::Localization>().Current() && !((*CurAnnouncement).*text).empty())
      return (*CurAnnouncement).*text;
  return CurAnnouncement->EN;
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
