#pragma once
// The level passes and the season's pass.
#include "app/hub/held.h"

namespace proto::activity {
class BattlePassList;
class SeasonPassList;
}  // namespace proto::activity

class Passes : public Feature {
 public:
  Held<proto::activity::BattlePassList> BattlePassInfo;
  Held<proto::activity::SeasonPassList> SeasonInfo;
};
