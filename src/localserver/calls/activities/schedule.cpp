#include "localserver/schedule.h"

#include "tables/activity_tables.h"
#include "util/table.h"

namespace localserver {

std::optional<Window> ActivityWindow(CallContext& call, Const::TableDefine::FestivalActivityType kind,
                                     int32_t content) {
  for (const DRActivityList* row : Utils::Table::Group(&DRActivityList::Type, int32_t(kind)))
    if (row->RelatId == content && row->OpenTime <= call.now && call.now < row->EndTime)
      return Window{row->OpenTime, row->EndTime};
  return std::nullopt;
}

}  // namespace localserver
