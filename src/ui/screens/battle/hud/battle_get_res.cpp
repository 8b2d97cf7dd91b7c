/*
 * Plays the coin or the diamond effect together with the sound that belongs to it.
 */
#include "ui/screens/battle/hud/battle_get_res.h"

#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"

REGISTER(BattleGetRes);

void BattleGetRes::PlayAnim(bool gold) {
  (gold ? goldAnim : diamondAnim)->Play();
  Utils::Sound::PlaySound(gold ? AudioIDType::GetRes : AudioIDType::GetDiamond);
}
