#include "data/heroes/hero_values.h"

#include "consts.pb.h"
#include "data/heroes/base_model.h"
#include "framework/constants.h"
#include "framework/skill_ids.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "util/saturate.h"
#include "util/table.h"

using Utils::Table::Load;

namespace {

// Skill types of wall lords.
constexpr int32_t kMoreBattlePlaces = 80004, kMoreStopPlaces = 80005;

const std::vector<const DRRoleLv*>& LevelTrack(const DRRole& role) {
  return Utils::Table::Group(&DRRoleLv::RankGroup, role.RoleLvGroup);
}

}  // namespace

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

std::optional<IntMap> HeroLevelUpPrice(const DRRole& role, int32_t level) {
  const auto& track = LevelTrack(role);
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

int32_t Utils::Game::GetActorLevelData(float base, float grow, int32_t level) {
  return Saturate(base + grow * (float(level) - 1));
}

LevelStats Utils::Game::GetActorLevelData(const DRRole& role, int32_t level) {
  return {GetActorLevelData(role.BaseAtk, role.GrowAtk, level),
          GetActorLevelData(role.BaseHp, role.GrowHp, level)};
}

IntList Utils::Actor::GetLevelUnlockSkill(const DRRole& role, int32_t level) {
  IntList ids;
  for (const DRRoleLv* step : LevelTrack(role))
    if (step->Lv < level) ids.insert(ids.end(), step->SkillValue.begin(), step->SkillValue.end());
  return ids;
}

engine::OrderedMap<BaseWeaponUIAttrType, float> Utils::Actor::CalcBaseDataAttr(const DRRole& role,
                                                                               int32_t level) {
  engine::OrderedMap<BaseWeaponUIAttrType, float> sums;
  for (int32_t id : GetLevelUnlockSkill(role, level))
    if (const auto value = Load<DRSkillValue>(id))
      sums.Add(BaseWeaponUIAttrType(value->AttributeGrowUp), value->Param1);
  return sums;
}
