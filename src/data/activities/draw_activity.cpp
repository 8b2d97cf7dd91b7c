/*
 * Chooses the activity that a draw screen works with: the running one if its id is above 0, else a
 * bare table row.
 */
#include "data/activities/draw_activity.h"

#include "tables/activity_tables.h"

OpenActivity DrawActivityOf(Const::TableDefine::FestivalActivityType kind) {
  const OpenActivity running = Global<Activities>().Open(kind);
  return running.id > 0 ? running
                        : OpenActivity{.row = Utils::Table::First(&DRActivityList::Type, int32_t(kind))};
}
