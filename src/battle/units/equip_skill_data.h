#pragma once
// Copies the run's equipment skills (critical hits, elements, cooldowns) into an actor's base attributes.

class ActorBase;

namespace Utils::Game {
void SetActorEquipSkillData(ActorBase& actor);
}
