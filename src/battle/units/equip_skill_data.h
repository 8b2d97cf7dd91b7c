#pragma once
// The attributes that equipment skills (critical hits, elements, cooldowns) give to those who fight.
#include "data/heroes/actor_attribute.h"

class ActorBase;
enum class WeaponAttributeType;

// The attributes that raise the damage of an element.
struct ElementBonus {
  WeaponAttributeType element;
  ActorAttribute share, flat;
};
const ElementBonus* ElementBonusOf(WeaponAttributeType element);  // null for weapons without an element

namespace Utils::Game {
void SetActorEquipSkillData(ActorBase& actor);  // copies the run's skills into his base attributes
// What all that the player owns and wears gives each hero, for pages that promise it before a fight.
float AttributeOfEachHero(ActorAttribute attribute);
}  // namespace Utils::Game
