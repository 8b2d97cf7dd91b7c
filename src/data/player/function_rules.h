#pragma once
// The rule by which functions of the game open. The client asks it for the entries of its screens, the
// embedded server before it pays what belongs to a function.
#include <functional>

#include "framework/enumerations/functions.h"

struct DRFunctionCfg;
namespace proto::inventory {
class RoleList;
}
namespace proto::user {
class FunctionList;
class LevelInfo;
class UserInfo;
}  // namespace proto::user

// A row of the table, with what the server changes in it.
struct OpeningRule {
  Const::TableDefine::OpenFuncCondition kind;
  int32_t value, level;
  bool exists;
  float dollars;  // that must have been paid
};
OpeningRule OpeningRuleOf(const DRFunctionCfg& row, const proto::user::FunctionList& changes);

struct PlayerProgress {
  const proto::user::UserInfo& user;
  const proto::user::LevelInfo& levels;
  const proto::inventory::RoleList& heroes;
  int32_t level;  // the player's own
  // For the conditions that the two sides see differently.
  std::function<bool(const OpeningRule&)> others;
};
bool Opens(const OpeningRule& rule, const PlayerProgress& player);
