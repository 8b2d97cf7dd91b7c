/*
 * Decides whether a function is open: OpeningRuleOf lays the server's changes over the table row,
 * and Opens tests the result against the player's records. Kinds not counted here go to the
 * caller's `others`.
 */
#include "data/player/function_rules.h"

#include "inventory.pb.h"
#include "tables/function_unlock_tables.h"
#include "user.pb.h"

using Condition = Const::TableDefine::OpenFuncCondition;

OpeningRule OpeningRuleOf(const DRFunctionCfg& row, const proto::user::FunctionList& changes) {
  OpeningRule rule{Condition(row.ConditionsType), row.ConditionsValue, row.Level, row.State,
                   row.RechargeMoney};
  // If an id is listed twice, the last entry wins. The sum to be paid still comes from the table.
  for (const auto& changed : changes.list())
    if (changed.id() == row.Id)
      rule = {Condition(changed.condition_type()), changed.condition_value(), changed.level(),
              changed.state() != 0, row.RechargeMoney};
  return rule;
}

bool Opens(const OpeningRule& rule, const PlayerProgress& player) {
  if (!rule.exists || player.user.recharge_amount() < rule.dollars) return false;
  const auto heroesFrom = [&](int32_t level) {
    return std::ranges::count_if(player.heroes.list(), [&](const auto& hero) {
      return hero.second.active() && hero.second.level() >= level;
    });
  };
  switch (rule.kind) {
    case Condition::PassLevel:
      // Strictly greater: a value of 5 opens at level_now 6.
      return player.levels.level_now() > rule.value;
    case Condition::Level:
      return player.level >= rule.value;
    case Condition::GetHero:
      return heroesFrom(0) >= 2;
    case Condition::HeroLevel:
      return heroesFrom(rule.value) >= 1;
    default:
      return player.others(rule);
  }
}
