#pragma once
// Lets one of the battle's heroes say a line, with a speech bubble.
#include "framework/sound/logic_sound.h"

namespace Utils::Game {
void RandomHeroPlayVoice(LogicSoundComponent::eRemoteType type, bool IsUseFirstHero = false);
}
