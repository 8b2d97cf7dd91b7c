#include "localserver/functions.h"

#include "data/player/function_rules.h"
#include "inventory.pb.h"
#include "localserver/wallet.h"
#include "tables/function_unlock_tables.h"
#include "user.pb.h"
#include "util/table.h"

namespace localserver {

bool HasOpened(CallContext& call, const DRFunctionCfg& function) {
  const auto& levels = call.player.Get<proto::user::LevelInfo>();
  const auto mayBeMet = [&](const OpeningRule& rule) {
    return rule.kind != Const::TableDefine::OpenFuncCondition::Challenge || levels.level_now() >= rule.value;
  };
  return Opens(OpeningRuleOf(function, call.player.Get<proto::user::FunctionList>()),
               {call.player.Get<proto::user::UserInfo>(), levels,
                call.player.Get<proto::inventory::RoleList>(), PlayerLevel(call), mayBeMet});
}

bool HasOpened(CallContext& call, Const::TableDefine::Function function) {
  const auto row = Utils::Table::Load<DRFunctionCfg>(int32_t(function));
  return row && HasOpened(call, *row);
}

}  // namespace localserver
