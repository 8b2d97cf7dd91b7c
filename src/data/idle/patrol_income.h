#pragma once
// The gold that the patrol earns in an hour. It grows with the sum of all hero levels, and it is also what
// "patrol gold" items and the shop's gold are worth.
#include "engine/core/ordered_map.h"
#include "util/table.h"

struct DRPatrol;
namespace proto::inventory {
class RoleList;
}
namespace proto::user {
class LevelInfo;
}

Row<DRPatrol> GetDRPatrol();              // of the player
int32_t PatrolIncome(int32_t hours = 1);  // with his privilege

// The same rules for the embedded server. `privilege` is in percent.
Row<DRPatrol> GetDRPatrol(const proto::inventory::RoleList& heroes);
int32_t PatrolIncome(const proto::inventory::RoleList& heroes, float privilege, int32_t hours);
int32_t QuickPatrolsLeft(const proto::user::LevelInfo& today, float privilege);  // more a day
int32_t QuickPatrolCost();                                                       // energy
IntMap WithPatrolBonus(IntMap reward, float privilege);  // raises its gold and experience
