// Adding equipment effects and finding them again.
#include "battle/equipment/equipmeng_eff.h"

#include "battle/core/factors.h"
#include "battle/units/hero.h"
#include "data/heroes/hero_model.h"
#include "data/heroes/heroes.h"
#include "framework/constants.h"

REGISTER(EquipmengEff);

namespace {

constexpr int32_t kRaisedPassiveLevel = 10;

// What heroes other than the controlled one may receive: an attribute bonus without a condition. A
// missing row does not qualify.
bool IsPlainBonus(int32_t id) {
  const auto row = Utils::Table::Load<DREquipmentEff>(id);
  return row && EquipmentEffCondition(row->Condition) == EquipmentEffCondition::Always &&
         EquipmentEffType(row->Type) == EquipmentEffType::Attribute;
}

// Param2 outranks Param1: with both above 0 the result is MaxLimitPassiveWeaponLevel, with Param1
// alone 10.
int32_t TopPassiveLevel(const DREquipmentEff& row) {
  if (row.Param2 > 0) return Const::MaxLimitPassiveWeaponLevel;
  return row.Param1 > 0 ? kRaisedPassiveLevel : Const::MaxPassiveWeaponLevel;
}

// The result points into the deque, so callers change the listed effect itself. Adding at the back
// of a deque leaves such pointers valid.
template <class Fits>
EquipmengEffData* FirstThat(std::deque<EquipmengEffData>& effects, Fits fits) {
  const auto found = std::ranges::find_if(effects, fits);
  return found == effects.end() ? nullptr : &*found;
}

}  // namespace

Hero& EquipmengEff::hero() const { return object().Get<Hero>(); }

void EquipmengEff::AddWornEffects(bool controlled) {
  using Origin = AttriOriginType::Type;
  const HeroModel& model = *Global<Heroes>().heroModel;
  const auto add = [&](const IntList& ids, Origin origin) {
    for (const int32_t id : ids)
      if (controlled || IsPlainBonus(id)) AddEquEff(id, origin);
  };
  add(model.equipmentEffs, Origin::Equip);
  add(model.accessoryEffs, Origin::Accssory);
  add(model.ChipEffs, Origin::Chip);
}

bool EquipmengEff::AddEquEff(int32_t id, AttriOriginType::Type origin) {
  const auto row = Utils::Table::Load<DREquipmentEff>(id);
  if (!row) return false;
  // Recorded before the checks below, so a bonus that is then turned down with false is in this
  // list too.
  TableShowDatas.push_back(row);
  const EquipmengEffData effect(row, hero());
  if (effect.EffType() == Type::WeaponAddPool) {
    for (const int32_t weapon : row->WeaponList) hero().UnLockWeaponAddPool(weapon);
    return true;
  }
  if (effect.Confition() == Condition::Always) {
    if (effect.EffType() == Type::Attribute && BaseModel::WornEffectCounts(row->Param1)) return false;
    // An unconditional effect of a type that ApplyAtOnce does not handle goes on to the list.
    if (ApplyAtOnce(effect, origin)) return true;
  }
  // Within a group the higher id is the better one. If row 11 is held and 12 arrives, the entry
  // takes the new row and keeps its counters; if only 12 is held, another 12 or an 11 becomes a
  // second entry.
  const auto weaker = [&](const EquipmengEffData& held) {
    return held.Table->Group == row->Group && held.Table->Id < id;
  };
  if (EquipmengEffData* upgraded = FirstThat(datas, weaker))
    upgraded->Table = row;
  else
    datas.push_back(effect);
  return true;
}

// False for a type that must be listed.
bool EquipmengEff::ApplyAtOnce(const EquipmengEffData& effect, AttriOriginType::Type origin) {
  const DREquipmentEff& row = *effect.Table;
  Hero& owner = hero();
  switch (effect.EffType()) {
    case Type::Attribute:
      owner.UpdateData(ActorAttribute(Trunc(row.Param1)), origin, row.Param2);
      owner.UpdateHeroData(false);
      return true;
    // This pair and the two magic field rates below are assigned, not summed, so the row added
    // last decides.
    case Type::RangeDmgReduction:
      owner.BulletDmgRate_EquipEff = row.Param1;
      owner.BulletDmgRateReduce_EquipEff = row.Param2;
      return true;
    // The effect is a local of AddEquEff. That is enough, because the field is given the hero and
    // the row, not the effect.
    case Type::FollowMagicField:
      effect.FollowMagicField();
      return true;
    case Type::MagicFieldDmgUp:
      MagicFieldDmgRate = row.Param1;
      return true;
    case Type::MagicFieldRangeUp:
      MagicFieldRadiusRate = row.Param1;
      return true;
    case Type::UnlockWeaponEffect:
      for (const int32_t weapon : row.WeaponList)
        owner.UnLockWeaponSpecialEff(
            weapon, {row.Param1 > 0, row.Param2 > 0, row.Param3 > 0, row.Param4 > 0, row.Param5 > 0});
      return true;
    case Type::UnlockPassiveStar:
      for (const int32_t weapon : row.WeaponList) owner.UnLockPassiveStar(weapon, TopPassiveLevel(row));
      return true;
    default:
      return false;
  }
}

EquipmengEffData* EquipmengEff::GetData(Type type) {
  return FirstThat(datas, [&](const EquipmengEffData& effect) { return effect.EffType() == type; });
}

EquipmengEffData* EquipmengEff::GetData(Condition condition, Type type) {
  return FirstThat(datas, [&](const EquipmengEffData& effect) {
    return effect.Confition() == condition && effect.EffType() == type;
  });
}

EquipmengEffData* EquipmengEff::GetSingleDataByCondition(Condition condition) {
  return FirstThat(datas, [&](const EquipmengEffData& effect) { return effect.Confition() == condition; });
}

// One entry for each listed effect, which Restored matches by row id rather than by position.
void EquipmengEff::Gather() {
  progress_.clear();
  for (const EquipmengEffData& effect : datas) progress_.push_back(effect.Progress());
}

void EquipmengEff::Restored() {
  // DropKillRewards uses the positions of MonsterKill as indexes into kKillRewards, so a loaded
  // list is brought to four: absent counts become 0 and surplus ones are cut off.
  MonsterKill.resize(4);
  for (EquipmengEffData& effect : datas) {
    // The effects must have been added before this runs. One without a saved entry keeps its fresh
    // counters.
    const auto saved = std::ranges::find(progress_, effect.Table->Id, &EquipmentEffProgress::id);
    if (saved == progress_.end()) continue;
    effect.Resume(*saved);
    progress_.erase(saved);  // two pieces may have the same effect
  }
}

// Fractions are summed before they are cut: two effects with 1.5 each give 3 revivals, not 2.
// Without such an effect the count and the rate are 0 and the row is null.
EquipmengEff::Revives EquipmengEff::GetRevives() const {
  float count = 0;
  Row<DREquipmentEff> last;
  for (const EquipmengEffData& effect : datas) {
    if (effect.EffType() != Type::Resurrection) continue;
    count += effect.Table->Param1;
    last = effect.Table;
  }
  return {Trunc(count), last ? last->Param2 : 0, last};
}
