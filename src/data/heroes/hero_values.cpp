/*
 * Computes hero levels, skills, prices and grants from table rows and the arguments passed in. The
 * player's own roster is read only by the one-argument ArrivingGoods and by ArrivingPrize, which
 * goes through it. GetActorLevelData is the base of both the level stats and AttackInFight.
 * OwnSkills joins studies, level rewards and skin into one id list, which CalcBaseDataAttr extends
 * with gems and sums.
 */
#include "data/heroes/hero_values.h"

#include <cmath>

#include "consts.pb.h"
#include "data/heroes/base_model.h"
#include "data/heroes/heroes.h"
#include "framework/constants.h"
#include "framework/enumerations/battle.h"
#include "framework/skill_ids.h"
#include "inventory.pb.h"
#include "protocol/messages.h"
#include "tables/hero_tables.h"
#include "tables/saturate.h"
#include "tables/skill_tables.h"
#include "util/contains.h"
#include "util/goods.h"
#include "util/table.h"

using Const::TableDefine::Skill::ValueCondition;
using Utils::Table::Load;

namespace {

// Skill types of wall lords.
constexpr int32_t kMoreBattlePlaces = 80004, kMoreStopPlaces = 80005;

const std::vector<const DRRoleLv*>& LevelTrack(const DRRole& role) {
  return Utils::Table::Group(&DRRoleLv::RankGroup, role.RoleLvGroup);
}

// What a duplicate turns into. Null for anything but heroes and skins.
const IntMap* DuplicateGoods(int32_t id) {
  // Heroes are tried before skins. A hero without TransformFragment turns back into the items that
  // unlock him.
  if (const auto hero = Load<DRRole>(id))
    return hero->TransformFragment.empty() ? &hero->UnlockItem : &hero->TransformFragment;
  const auto skin = Load<DRRoleSkin>(id);
  return skin ? &skin->RepeatInvert : nullptr;
}

// A hero who is in the list but not active does not count as owned, so his first copy still
// arrives as a hero.
bool Owns(const proto::inventory::RoleList& roster, int32_t id) {
  const auto* hero = Find(roster.list(), std::to_string(id));
  return (hero && hero->active()) || Contains(roster.unlockedskins(), id);
}

}  // namespace

IntMap ArrivingGoods(const IntMap& goods, const proto::inventory::RoleList& roster) {
  IntMap arriving;
  for (const auto& [id, count] : goods) {
    const IntMap* instead = DuplicateGoods(id);
    // Of an unowned hero granted 3 times, one arrives and 2 are duplicates; if he is owned, all 3
    // are. At 10 items per duplicate that makes 20 or 30 items. Other goods have no duplicates,
    // and counts below 1 are dropped by the next line.
    const int32_t duplicates = !instead || count < 1 ? 0 : Owns(roster, id) ? count : count - 1;
    if (count > duplicates) arriving.Add(id, count - duplicates);
    if (duplicates == 0) continue;
    for (const auto& [item, each] : *instead)
      AddGoods(arriving, {{item, Saturate(int64_t(each) * duplicates)}});
  }
  return arriving;
}

IntMap ArrivingGoods(const IntMap& goods) { return ArrivingGoods(goods, *Global<Heroes>().RoleInfo); }

// Needs a count of at least 1, since a smaller one leaves the map without a first entry. When a
// duplicate turns into several goods, only the first is returned.
ItemCount ArrivingPrize(ItemCount prize) {
  const auto [item, count] = ArrivingGoods({{prize.Item, prize.Count}}).First();
  return {item, count};
}

// Reaching a threshold exactly is enough: {1: 10, 5: 20, 9: 30} at 5 gives 10 and 20. The loop
// does not stop early, so the cell need not be sorted.
IntList UnlockedAt(const IntMap& thresholds, int32_t reached) {
  IntList ids;
  for (const auto& [threshold, id] : thresholds)
    if (threshold <= reached) ids.push_back(id);
  return ids;
}

IntFloatMap SumSkillValues(const IntList& ids) {
  IntFloatMap sums;
  for (int32_t id : ids)
    if (const auto value = Load<DRSkillValue>(id)) sums.Add(value->Type, value->Param1);
  return sums;
}

float SumSkillAttack(const IntList& ids) { return SumSkillValues(ids).Get(Const::SkillType::GemAtkUp); }

IntList OwnSkills(const DRRole& role, int32_t level, Row<DRRoleSkin> skin) {
  IntList ids = UnlockedAt(role.StudyId, level);
  // Drops studies without a row and those whose condition is not HeroStudy. This runs before the
  // level skills are appended, so those are not filtered.
  std::erase_if(ids, [](int32_t id) {
    const auto study = Load<DRSkillValue>(id);
    return !study || ValueCondition(study->Condition) != ValueCondition::HeroStudy;
  });
  for (const int32_t id : Utils::Actor::GetLevelUnlockSkill(role, level)) ids.push_back(id);
  // The attribute id is appended unchecked; SumSkillValues and CalcBaseDataAttr skip ids that have
  // no row.
  if (skin) ids.push_back(skin->SkinAttribute);
  return ids;
}

// The bonus raises own and shared attack together, and the result is rounded up. Base 100, growth
// 10 and level 3 give 120; with 30 shared that is 150, and a bonus of 0.25 makes 187.5, so 188.
int32_t AttackInFight(const DRRole& role, int32_t level, int32_t shared, float bonus) {
  const int32_t own = Utils::Game::GetActorLevelData(role.BaseAtk, role.GrowAtk, level);
  return Saturate(std::ceil((1 + bonus) * float(Saturate(int64_t(own) + shared))));
}

std::optional<IntMap> HeroLevelUpPrice(const DRRole& role, int32_t level) {
  const auto& track = LevelTrack(role);
  // The row at index level - 1 holds the cost of leaving that level, so the group must run from
  // level 1 without gaps. With 3 rows, levels 1 and 2 have a price and level 3 is the top.
  if (level < 1 || size_t(level) >= track.size()) return std::nullopt;
  const DRRoleLv& step = *track[size_t(level) - 1];
  IntMap price{{role.LvCost, step.FragmentNum}};
  price.Add(Const::GoldID, step.MoneyNum);
  return price;
}

HeroPlaces HeroPlacesWith(const IntFloatMap& lordSkillValues) {
  using namespace proto::consts;
  return {Const::GetTableConst(RoleStartableHeroesCount) + Saturate(lordSkillValues.Get(kMoreBattlePlaces)),
          Const::GetTableConst(RoleDisableableHeroesCountAtStart) +
              Saturate(lordSkillValues.Get(kMoreStopPlaces))};
}

// Level 1 gives the plain base. Base 100 with growth 2.5 gives 107.5 at level 4, which becomes
// 107.
int32_t Utils::Game::GetActorLevelData(float base, float grow, int32_t level) {
  return Saturate(base + grow * (float(level) - 1));
}

LevelStats Utils::Game::GetActorLevelData(const DRRole& role, int32_t level) {
  return {GetActorLevelData(role.BaseAtk, role.GrowAtk, level),
          GetActorLevelData(role.BaseHp, role.GrowHp, level)};
}

IntList Utils::Actor::GetLevelUnlockSkill(const DRRole& role, int32_t level) {
  IntList ids;
  // The comparison is strict because a row's skills come with the step up from its level: at level
  // 3 the rows of levels 1 and 2 count.
  for (const DRRoleLv* step : LevelTrack(role))
    if (step->Lv < level) ids.insert(ids.end(), step->SkillValue.begin(), step->SkillValue.end());
  return ids;
}

// Groups by AttributeGrowUp, the number of the weapon that a skill raises, where SumSkillValues
// groups by Type. Ids without a row add nothing.
engine::OrderedMap<BaseWeaponUIAttrType, float> Utils::Actor::CalcBaseDataAttr(const DRRole& role,
                                                                               int32_t level,
                                                                               Row<DRRoleSkin> skin,
                                                                               const IntList& gems) {
  IntList skills = OwnSkills(role, level, skin);
  skills.insert(skills.end(), gems.begin(), gems.end());
  engine::OrderedMap<BaseWeaponUIAttrType, float> sums;
  for (const int32_t id : skills)
    if (const auto value = Load<DRSkillValue>(id))
      sums.Add(BaseWeaponUIAttrType(value->AttributeGrowUp), value->Param1);
  return sums;
}
