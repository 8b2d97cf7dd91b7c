#pragma once
// Which activities run, and when.
#include "data/core/held.h"
#include "framework/table_enumerations.h"
#include "util/table.h"

struct DRActivityList;
namespace proto::activity {
class ActivityInfoList;
}  // namespace proto::activity

struct OpenActivity {
  int32_t id = 0;
  Row<DRActivityList> row{};
  int64_t begin = 0, end = 0;
};

class Activities : public Feature {
 public:
  Held<proto::activity::ActivityInfoList> ActivityInfoList;

  // Those that run now, the lowest id first. Ask each time.
  std::vector<OpenActivity> Running() const;
  std::vector<OpenActivity> OnPage(Const::TableDefine::ActivityType page) const;
  // The first of this kind, id 0 when there is none.
  OpenActivity Open(Const::TableDefine::FestivalActivityType kind) const;
};
