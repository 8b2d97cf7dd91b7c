#pragma once
// What a client reports of a battle, held against the tables: the impossible is refused, and more than the
// level can hold is cut.
#include "localserver/call_context.h"

struct DRLevel;
namespace proto::user {
class ArgLevelSettle;
}

namespace localserver {

struct Fallen {
  int64_t enemies = 0, bosses = 0;  // `enemies` has the bosses, too
};

void CheckBattleResult(const DRLevel& level, proto::user::ArgLevelSettle& result);
// These expect a checked result.
Fallen FallenIn(const proto::user::ArgLevelSettle& result);
IntMap PickupsOf(const DRLevel& level, const proto::user::ArgLevelSettle& result);

}  // namespace localserver
