// Red dots of the challenges: of the tower and the gold mine while the player can still fight there today,
// and of the day's challenge while he has a chest to open.
#include "data/challenges/challenge_chests.h"
#include "data/challenges/daily_levels.h"
#include "data/challenges/tower_climb.h"
#include "data/player/red_dots.h"
#include "framework/enumerations/levels.h"
#include "tables/level_tables.h"
#include "user.pb.h"

namespace {

using Const::TableDefine::Function;

bool ClimbTowerRedCheck(int32_t) {
  const TowerClimb& tower = Global<TowerClimb>();
  return tower.newTowerInfo->dailychallengesleftcount() > 0 && !tower.ReachedTop();
}

bool GoldModelRedCheck(int32_t) { return Global<DailyLevels>().TriesLeft(LevelType::Gold) > 0; }

bool ChestRedCheck(int32_t) {
  const auto progress = Global<DailyLevels>().LevelTypeChallengeProgress(LevelType::DailyChallenge);
  const auto today = Utils::Game::GetLevelSpecialTime(LevelType::DailyChallenge);
  if (!progress || !today) return false;
  const auto level = Utils::Table::Load<DRLevel>(today->LevelID);
  for (int32_t chest = 0; level && chest < kChallengeChests; ++chest)
    if (StateOfChest(*level, chest, *progress) == ChestState::Normal) return true;
  return false;
}

}  // namespace

RED_DOT_RULES({RedDotType::Tower, ClimbTowerRedCheck, Function::Tower},
              {RedDotType::Gold, GoldModelRedCheck, Function::DailyGoldLevel},
              {RedDotType::ChallengeBox, ChestRedCheck, Function::DailyChallenge});
