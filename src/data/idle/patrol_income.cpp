#include "data/idle/patrol_income.h"

#include <algorithm>

#include "consts.pb.h"
#include "data/heroes/heroes.h"
#include "data/offers/privileges.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "inventory.pb.h"
#include "tables/idle_reward_tables.h"
#include "tables/saturate.h"
#include "user.pb.h"

Row<DRPatrol> GetDRPatrol(const proto::inventory::RoleList& heroes) {
  const int32_t total = TotalHeroLevel(heroes);
  const auto row = Utils::Table::FindItem<DRPatrol>([total](const DRPatrol& r) {
    return r.CurrentLevel.size() > 1 && r.CurrentLevel[0] <= total && total < r.CurrentLevel[1];
  });
  return row ? row : Utils::Table::FindItem<DRPatrol>([](const DRPatrol&) { return true; });
}

int32_t PatrolIncome(const proto::inventory::RoleList& heroes, float privilege, int32_t hours) {
  const auto row = GetDRPatrol(heroes);
  if (!row) return 0;
  const double gold = double(row->Display1) * hours * (100 + double(privilege)) / 100;
  return Saturate(gold);
}

int32_t QuickPatrolsLeft(const proto::user::LevelInfo& today, float privilege) {
  const int32_t most = Const::GetTableConst(proto::consts::QuickPatrolDailyLimit) + int32_t(privilege);
  return std::max(most - today.patrol_today(), 0);
}
int32_t QuickPatrolCost() {
  return Const::GetTableConst(Const::TableDefine::ConstType::QuickPatrolEnergyCost);
}

IntMap WithPatrolBonus(IntMap reward, float privilege) {
  for (auto& [item, count] : reward)
    if (item == Const::GoldID || item == Const::ExpID)
      count = int32_t(count * (100 + double(privilege)) / 100);
  return reward;
}

Row<DRPatrol> GetDRPatrol() { return GetDRPatrol(*Global<Heroes>().RoleInfo); }

int32_t PatrolIncome(int32_t hours) {
  return PatrolIncome(*Global<Heroes>().RoleInfo,
                      Global<Privileges>().GetPrivilege(Privileges::Type::PatrolIncome), hours);
}
