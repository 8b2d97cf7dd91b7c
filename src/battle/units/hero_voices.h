#pragma once
// Lets heroes of the battle say a line, with a speech bubble. Who has no line for the moment stays silent.
#include "framework/sound/logic_sound.h"

class Hero;

namespace Utils::Game {
void HeroPlayVoice(Hero& hero, LogicSoundComponent::eRemoteType type);
void RandomHeroPlayVoice(LogicSoundComponent::eRemoteType type, bool IsUseFirstHero = false);
}  // namespace Utils::Game
