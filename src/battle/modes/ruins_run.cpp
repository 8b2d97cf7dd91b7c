#include "battle/modes/ruins_run.h"

#include "battle/choices/choose_skill_mgr.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/party.h"
#include "battle/weapons/weapon_types.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"

using Utils::Table::Load;

namespace {

constexpr int32_t kMaxLevel = 10;

constexpr std::pair<WeaponAttributeType, int32_t RuinsRun::*> kElementLevels[] = {
    {WeaponAttributeType::Energy, &RuinsRun::curEnergySkillLevel},
    {WeaponAttributeType::Ice, &RuinsRun::curIceSkillLevel},
    {WeaponAttributeType::Physical, &RuinsRun::curPhysicalSkillLevel},
    {WeaponAttributeType::Fire, &RuinsRun::curFireSkillLevel},
    {WeaponAttributeType::Lighting, &RuinsRun::curLightingSkillLevel},
    {WeaponAttributeType::Wind, &RuinsRun::curWindSkillLevel},
};

// The weapon of the hero to whom a card belongs.
Row<DRWeapon> WeaponOf(int32_t card) {
  const auto skill = Load<DRSkill>(card);
  const auto role = Load<DRRole>(skill ? skill->roleid : 0);
  return role && !role->SkillStar.empty() ? Load<DRWeapon>(role->SkillStar.First().first) : Row<DRWeapon>();
}

}  // namespace

void RuinsRun::AddRuins4_2Skill(const IntList& skills) {
  curBattle4_2Skills.insert(curBattle4_2Skills.end(), skills.begin(), skills.end());
}

void RuinsRun::InitRunisData() {
  if (!TheBattle().ContinueFight) return AddRuins4_2Skill(InBattle<Party>().GetHeroBattleSkills());
  const SaveFightData& saved = InBattle<FightSave>().Saved();
  AddRuins4_2Skill(saved.hero_skill_id_list);
  AddRuins4_2Skill(saved.picked_skill_id_list);
  if (!saved.IsIn4_2SkillPage) InitSkillLevel();
}

Task<> RuinsRun::LoadRuinsSkill() {
  const IntList skills = curBattle4_2Skills;
  auto joining = InBattle<Party>().ChooseHeroes(skills);
  co_await joining;
  for (int32_t card : skills)
    if (Load<DRSkill>(card) && !IsHeroCard(card)) ChooseSkillMgr::Instance().ChooseSkill(card);
}

void RuinsRun::InitSkillLevel() {
  curSkillTotalLevel = std::min(int32_t(curBattle4_2Skills.size()), kMaxLevel);
  for (const auto& [element, level] : kElementLevels) {
    int32_t count = 0;
    for (int32_t card : curBattle4_2Skills)
      if (const auto weapon = WeaponOf(card))
        count += std::ranges::count(weapon->WeaponAttribute, int32_t(element));
    this->*level = std::min(count, kMaxLevel);
  }
}
