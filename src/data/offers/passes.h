#pragma once
// The level passes and the season's pass.
#include "data/core/held.h"

namespace proto::activity {
class BattlePassList;
class SeasonPassList;
}  // namespace proto::activity

class Passes : public Feature {
 public:
  Held<proto::activity::BattlePassList> BattlePassInfo;
  Held<proto::activity::SeasonPassList> SeasonInfo;
};
