#include "data/heroes/hero_values.h"

#include "consts.pb.h"
#include "data/heroes/base_model.h"
#include "framework/constants.h"
#include "framework/skill_ids.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "util/table.h"

using Utils::Table::Load;

namespace {

namespace Skill = Const::SkillType;

// Skill types of wall lords.
constexpr int32_t kMoreBattlePlaces = 80004, kMoreStopPlaces = 80005;

struct SkillAttribute {
  int32_t skill;
  ActorAttribute attribute;
  bool only_if_present = false;  // otherwise a missing skill writes 0
  float factor = 1;
};
constexpr SkillAttribute kSkillAttributes[] = {
    {Skill::CritRateUp, ActorAttribute::CritProb},
    {Skill::CritDmgUp, ActorAttribute::CritValuePlus},
    {Skill::HpHigh75DmgUp, ActorAttribute::HpHighDmgUp75},
    {Skill::HpLow35DmgUp, ActorAttribute::HpLowDmgUp},
    {Skill::BossDmgUp, ActorAttribute::ApFinalAdditionPercent_BossElite},
    {Skill::FireDmgUp, ActorAttribute::FireDmgUp},
    {Skill::IceDmgUp, ActorAttribute::IceDmgUp},
    {Skill::LightingDmgUp, ActorAttribute::LightingDmgUp},
    {Skill::WindDmgUp, ActorAttribute::WindDmgUp},
    {Skill::EnergyDmgUp, ActorAttribute::EnergyDmgUp},
    {Skill::PhysicalDmgUp, ActorAttribute::PhysicalDmgUp},
    {Skill::FireCoolDown, ActorAttribute::FireCoolDown},
    {Skill::IceCoolDown, ActorAttribute::IceCoolDown},
    {Skill::LightingCoolDown, ActorAttribute::LightingCoolDown},
    {Skill::WindCoolDown, ActorAttribute::WindCoolDown},
    {Skill::EnergyCoolDown, ActorAttribute::EnergyCoolDown},
    {Skill::PhysicalCoolDown, ActorAttribute::PhysicalCoolDown},
    {Skill::FireDmgAdd, ActorAttribute::FireDmgAdd},
    {Skill::IceDmgAdd, ActorAttribute::IceDmgAdd},
    {Skill::LightingDmgAdd, ActorAttribute::LightingDmgAdd},
    {Skill::WindDmgAdd, ActorAttribute::WindDmgAdd},
    {Skill::EnergyDmgAdd, ActorAttribute::EnergyDmgAdd},
    {Skill::PhysicalDmgAdd, ActorAttribute::PhysicalDmgAdd},
    {Skill::Wave5DmgUp, ActorAttribute::Wave5DmgUp},
    {Skill::EnemySeckillProb, ActorAttribute::SeckillProb, true, 1000},  // per mille
    {Skill::NegativeEnemyDmgUp, ActorAttribute::NegativeEnemyDmg, true},
    {Skill::EnemyRandomDmg, ActorAttribute::EnemyDmgRandomFluctuate, true},
};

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

float SumSkillAttack(const IntList& ids) { return SumSkillValues(ids).Get(Skill::GemAtkUp); }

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
  return {
      Const::GetTableConst(RoleStartableHeroesCount) + TruncateToInt(lordSkillValues.Get(kMoreBattlePlaces)),
      Const::GetTableConst(RoleDisableableHeroesCountAtStart) +
          TruncateToInt(lordSkillValues.Get(kMoreStopPlaces))};
}

int32_t Utils::Game::GetActorLevelData(float base, float grow, int32_t level) {
  return TruncateToInt(base + grow * (float(level) - 1));
}

LevelStats Utils::Game::GetActorLevelData(const DRRole& role, int32_t level) {
  return {GetActorLevelData(role.BaseAtk, role.GrowAtk, level),
          GetActorLevelData(role.BaseHp, role.GrowHp, level)};
}

engine::OrderedMap<ActorAttribute, float> Utils::Game::GetEquipSkillAttributes(
    const IntFloatMap& equipSkills) {
  engine::OrderedMap<ActorAttribute, float> attributes;
  for (const auto& row : kSkillAttributes)
    if (!row.only_if_present || equipSkills.Has(row.skill))
      attributes.Set(row.attribute, equipSkills.Get(row.skill) * row.factor);
  return attributes;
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
