/*
 * Applies a passive weapon's table row to its owner. InitData loads the locked effects, and
 * GetData first unlocks those that are due and then hands over the bonus of the current level. A
 * level beyond the row's lists is logged and gives no bonus.
 */
#include "battle/weapons/passive_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/scene/party.h"
#include "engine/core/text.h"

REGISTER(PassiveWeapon);

void PassiveWeapon::InitData(int32_t slot) {
  index = slot;
  equipEffList.clear();
  LockEquEffs = tableData->EquipmentEff;
}

int32_t PassiveWeapon::MaxLevel() const { return InBattle<Party>().GetPassiveMaxLevel(ID()); }

void PassiveWeapon::GetData() {
  using std::to_string;
  const DRWeapon& row = *tableData;
  const auto level = size_t(_level);
  // A negative level becomes a huge size_t, so this check catches it too.
  if (level >= row.AdditionValue.size())
    return LogError(engine::Format("被动技能等级出错 {0} , {1} / {2}",
                                   {to_string(ID()), to_string(level), to_string(row.AdditionValue.size())}));
  UnlockDueEffects();
  if (level >= row.AdditionType.size())
    return LogError(engine::Format("武器表被动索引错误 {0} - {1}", {to_string(level), to_string(ID())}));
  IntList pair;
  // For other conditions the pair stays empty, and the bonus is not tied to a pair.
  if (WeaponAppearConditions(row.AppearConditions) == WeaponAppearConditions::WithRelatedWeapon)
    pair = {row.Compose.at(0), row.CompositeResults.at(0)};
  owner()->PassiveLvUp(pair, PassiveType(row.AdditionType[level]), float(row.AdditionValue[level]));
}

void PassiveWeapon::UnlockDueEffects() {
  // The loop runs over a copy, because erasing from LockEquEffs would disturb an iteration over
  // it.
  for (const auto& [level, effect] : IntMap(LockEquEffs)) {
    if (level > _level) continue;
    LockEquEffs.Erase(level);
    equipEffList.push_back(effect);
    owner()->UnLockEquipEff(effect);
  }
}
