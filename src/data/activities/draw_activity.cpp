#include "data/activities/draw_activity.h"

#include "tables/activity_tables.h"

OpenActivity DrawActivityOf(Const::TableDefine::FestivalActivityType kind) {
  const OpenActivity running = Global<Activities>().Open(kind);
  const auto& rows = Utils::Table::Group(&DRActivityList::Type, int32_t(kind));
  return running.id > 0 || rows.empty() ? running : OpenActivity{.row = rows.front()};
}
