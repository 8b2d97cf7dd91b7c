#pragma once
// Draws that pay back a part of what was spent.
#include "data/core/held.h"

namespace proto::activity {
class ActivityPaybackDatas;
}  // namespace proto::activity

class Payback : public Feature {
 public:
  Held<proto::activity::ActivityPaybackDatas> PayBackInfo;
};
