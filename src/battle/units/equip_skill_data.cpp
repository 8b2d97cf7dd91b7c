#include "battle/units/equip_skill_data.h"

#include "battle/actors/actor_base.h"
#include "battle/choices/choose_skill_mgr.h"
#include "framework/skill_ids.h"

namespace {

namespace Skill = Const::SkillType;

struct SkillAttribute {
  int32_t skill;
  ActorAttribute attribute;
  bool onlyWhenHeld = false;  // otherwise a run without the skill sets the attribute to 0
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

}  // namespace

void Utils::Game::SetActorEquipSkillData(ActorBase& actor) {
  const auto& skills = ChooseSkillMgr::Instance();
  for (const SkillAttribute& row : kSkillAttributes)
    if (!row.onlyWhenHeld || skills.HasBonus(row.skill))
      actor.SetData(row.attribute, ActorBase::Origin::Base, skills.Bonus(row.skill) * row.factor);
}
