// Red dots of the tower and the gold mine: each shows while the player can still fight there today.
#include "data/challenges/daily_levels.h"
#include "data/challenges/tower_climb.h"
#include "data/player/red_dots.h"
#include "user.pb.h"

namespace {

using Const::TableDefine::Function;

bool ClimbTowerRedCheck(int32_t) {
  const TowerClimb& tower = Global<TowerClimb>();
  return tower.newTowerInfo->dailychallengesleftcount() > 0 && !tower.ReachedTop();
}

bool GoldModelRedCheck(int32_t) { return Global<DailyLevels>().TriesLeft(LevelType::Gold) > 0; }

}  // namespace

RED_DOT_RULES({RedDotType::Tower, ClimbTowerRedCheck, Function::Tower},
              {RedDotType::Gold, GoldModelRedCheck, Function::DailyGoldLevel});
