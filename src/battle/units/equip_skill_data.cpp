/*
 * Maps skills to the actor attributes they raise, and reads that one table in two ways.
 * SetActorEquipSkillData writes the bonuses of the running battle's choices into an actor, while
 * AttributeOfEachHero adds up a single attribute from the fight bonuses and the worn equipment,
 * without needing an actor. A second table gives the two damage attributes of each element.
 */
#include "battle/units/equip_skill_data.h"

#include "battle/actors/actor_base.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/weapons/weapon_types.h"
#include "data/equipment/piece_models.h"
#include "data/heroes/fight_bonuses.h"
#include "data/heroes/heroes.h"
#include "framework/skill_ids.h"
#include "tables/equipment_tables.h"
#include "util/contains.h"

namespace {

namespace Skill = Const::SkillType;

// One link from a skill to an attribute. A new skill of this kind needs only a row in the table
// below, and both functions then take it into account.
struct SkillAttribute {
  int32_t skill;
  ActorAttribute attribute;
  bool onlyWhenHeld = false;  // otherwise a run without the skill sets the attribute to 0
  // Converts the skill's unit to that of the attribute: with 1000, a bonus of 0.05 becomes 50 per
  // mille.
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

// The first attribute of a row is the element's DmgUp, the second its DmgAdd; swapping them would
// compile without a complaint.
constexpr ElementBonus kElementBonuses[] = {
    {WeaponAttributeType::Energy, ActorAttribute::EnergyDmgUp, ActorAttribute::EnergyDmgAdd},
    {WeaponAttributeType::Ice, ActorAttribute::IceDmgUp, ActorAttribute::IceDmgAdd},
    {WeaponAttributeType::Physical, ActorAttribute::PhysicalDmgUp, ActorAttribute::PhysicalDmgAdd},
    {WeaponAttributeType::Fire, ActorAttribute::FireDmgUp, ActorAttribute::FireDmgAdd},
    {WeaponAttributeType::Lighting, ActorAttribute::LightingDmgUp, ActorAttribute::LightingDmgAdd},
    {WeaponAttributeType::Wind, ActorAttribute::WindDmgUp, ActorAttribute::WindDmgAdd},
};

}  // namespace

const ElementBonus* ElementBonusOf(WeaponAttributeType element) {
  return FindIn(kElementBonuses, element, &ElementBonus::element);
}

// Writes under the origin Base and computes each value from the current total, not from the
// actor's old one.
void Utils::Game::SetActorEquipSkillData(ActorBase& actor) {
  const auto& skills = ChooseSkillMgr::Instance();
  for (const SkillAttribute& row : kSkillAttributes)
    if (!row.onlyWhenHeld || skills.HasBonus(row.skill))
      actor.SetData(row.attribute, ActorBase::Origin::Base, skills.Bonus(row.skill) * row.factor);
}

float Utils::Game::AttributeOfEachHero(ActorAttribute attribute) {
  float total = 0;
  const FightBonuses bonuses = GetFightBonuses();
  // onlyWhenHeld needs no check here, since the values are summed and a skill without a bonus adds
  // 0.
  for (const SkillAttribute& row : kSkillAttributes)
    if (row.attribute == attribute) total += bonuses.Total(row.skill) * row.factor;
  const HeroModel& model = *Global<Heroes>().heroModel;
  // An effect counts once for each time it is listed: a bonus of 0.1 and two worn effects of 0.05
  // give 0.2. Ids without a table row are skipped, and Param1 is taken as an attribute only after
  // IsAttributeEffect has agreed. The row's factor is not applied to Param2, so that has to be in
  // the attribute's own unit.
  for (const IntList* worn : {&model.equipmentEffs, &model.accessoryEffs, &model.ChipEffs})
    for (const int32_t id : *worn)
      if (const auto effect = Table::Load<DREquipmentEff>(id);
          effect && IsAttributeEffect(*effect) && ActorAttribute(int32_t(effect->Param1)) == attribute)
        total += effect->Param2;
  return total;
}
