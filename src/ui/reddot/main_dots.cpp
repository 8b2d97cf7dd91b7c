// Red dots of the Battle tab: chests, the function preview and the patrol.
#include "data/levels/levels.h"
#include "data/main/chapter_chests.h"
#include "data/main/one_time_rewards.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "tables/level_tables.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace {

using Const::TableDefine::Function;

bool IsChapterBox(int32_t) {
  const auto& levels = Global<Levels>();
  return levels.ChapterBoxIndex() < ChestsReached(levels.ChapterLevelIndex());
}

// From type 1 on only the free quick patrol counts.
bool IsPatrolRedDot(int32_t type) {
  using namespace Utils::TimeHelp;
  const auto& levels = Global<Levels>();
  if (levels.LastPassLevelID() < 2) return false;
  if (type < 1 && CurTime() - levels.LevelInfo->patrol_last() >= hour) return true;
  return levels.LevelInfo->patrol_advert() == 0 && Global<Functions>().FuncUnLock(Function::RapidPatrol);
}

}  // namespace

RED_DOT_RULES({RedDotType::ChapterBox, IsChapterBox}, {RedDotType::Patrol, IsPatrolRedDot, Function::Patrol},
              {RedDotType::PreviewFunctio,
               [](int32_t) { return Utils::Game::IsCanReceviedPreviewFunctions(); }});
