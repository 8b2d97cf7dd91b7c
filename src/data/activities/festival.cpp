#include "data/activities/festival.h"

#include "data/activities/activities.h"
#include "tables/activity_tables.h"
#include "tables/trial_level_tables.h"

using Const::TableDefine::FestivalType;

FestivalType GetOpenFestivalType() {
  // Not simply the first one: a lucky draw would take down the garlands of the last night of the year.
  for (const auto& activity : Global<Activities>().OnPage(Const::TableDefine::ActivityType::Festivate))
    if (activity.row->EntranceType > 0) return FestivalType(activity.row->EntranceType);
  const auto look = FestivalLookAt(Now().unix_ms / 1000);
  return look ? FestivalType(look->Id) : FestivalType::None;
}

Row<DRUIImg> FestivalLookAt(int64_t stamp, int32_t id) {
  return Utils::Table::FindItem<DRUIImg>([&](const DRUIImg& row) {
    return (id == 0 || row.Id == id) && row.StartTime <= stamp &&
           stamp < int64_t(row.StartTime) + row.LastTime;
  });
}
