#pragma once
// Which activities run, and when.
#include "app/hub/held.h"

namespace proto::activity {
class ActivityInfoList;
}  // namespace proto::activity

class Activities : public Feature {
 public:
  Held<proto::activity::ActivityInfoList> ActivityInfoList;
};
