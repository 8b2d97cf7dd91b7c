#include "data/activities/festival.h"

#include "data/activities/activities.h"
#include "tables/activity_tables.h"
#include "tables/trial_level_tables.h"

using Const::TableDefine::FestivalType;

FestivalType GetOpenFestivalType() {
  const auto festive = Global<Activities>().OnPage(Const::TableDefine::ActivityType::Festivate);
  if (!festive.empty()) return FestivalType(festive.front().row->EntranceType);
  const auto look = FestivalLookAt(Now().unix_ms / 1000);
  return look ? FestivalType(look->Id) : FestivalType::None;
}

Row<DRUIImg> FestivalLookAt(int64_t stamp, int32_t id) {
  return Utils::Table::FindItem<DRUIImg>([&](const DRUIImg& row) {
    return (id == 0 || row.Id == id) && row.StartTime <= stamp &&
           stamp < int64_t(row.StartTime) + row.LastTime;
  });
}
