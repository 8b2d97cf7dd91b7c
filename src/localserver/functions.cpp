#include "localserver/functions.h"

#include "inventory.pb.h"
#include "localserver/wallet.h"
#include "tables/function_unlock_tables.h"
#include "user.pb.h"
#include "util/table.h"

namespace localserver {

using Const::TableDefine::OpenFuncCondition;
using proto::user::LevelInfo;
using proto::user::UserInfo;

bool HasOpened(CallContext& call, const DRFunctionCfg& function) {
  if (call.player.Get<UserInfo>().recharge_amount() < function.RechargeMoney) return false;
  const int32_t levelNow = call.player.Get<LevelInfo>().level_now();
  const auto heroesFrom = [&](int32_t level) {
    return std::ranges::count_if(call.player.Get<proto::inventory::RoleList>().list(), [&](auto& hero) {
      return hero.second.active() && hero.second.level() >= level;
    });
  };
  switch (OpenFuncCondition(function.ConditionsType)) {
    case OpenFuncCondition::PassLevel:
      return levelNow > function.ConditionsValue;
    case OpenFuncCondition::Challenge:
      return levelNow >= function.ConditionsValue;
    case OpenFuncCondition::Level:
      return PlayerLevel(call) >= function.ConditionsValue;
    case OpenFuncCondition::GetHero:
      return heroesFrom(0) >= 2;
    case OpenFuncCondition::HeroLevel:
      return heroesFrom(function.ConditionsValue) >= 1;
    default:
      return true;
  }
}

bool HasOpened(CallContext& call, Const::TableDefine::Function function) {
  const auto row = Utils::Table::Load<DRFunctionCfg>(int32_t(function));
  return row && row->State && HasOpened(call, *row);
}

}  // namespace localserver
