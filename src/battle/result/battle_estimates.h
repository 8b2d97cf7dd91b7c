#pragma once
// How strong a level's enemies are and what the running tower climb has earned. The level pages use these
// outside a battle too.
#include "data/levels/level_preview.h"

struct DRChallengeData;
struct DRExploreLevel;

namespace Utils::Game {

// Factors on the enemies' hit points, or else on their attack.
float GetLevelAddAtkOrHp(const DRLevel& level, bool IsHp);
float TowerAddUp(const DRChallengeData& floor, bool IsHpUp);
float RuinsAddUp(const DRExploreLevel& cell, bool IsHpUp);
// How much stronger the level's enemies are than usual: keys of two texts, each with its number.
StringIntMap GetLevelEnemyDescData(const DRLevel& level);

IntMap GetTowerRewardData();

}  // namespace Utils::Game
