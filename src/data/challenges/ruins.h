#pragma once
// The ruins of this season.
#include "data/core/held.h"
#include "util/table.h"

struct DRExploreLevel;
namespace proto::user {
class RuinsInfo;
}  // namespace proto::user

class Ruins : public Feature {
 public:
  Held<proto::user::RuinsInfo> ruinsInfo;
  int32_t BattlesWon() const;  // in this run through the ruins
  int64_t WallHpMax() const;   // carried over from the last battle; 0 before the first

  // The cell whose battle is being fought.
  PerLogin<Row<DRExploreLevel>> CurRuinsTable;
  PerLogin<int32_t> CurRuinsDataId;
  PerLogin<std::string> RuinsEnterLevel_MD;                            // its name in analytics
  static constexpr const char* kEnteredLevelKey = "explore_level_id";  // the setting that keeps that name
};
