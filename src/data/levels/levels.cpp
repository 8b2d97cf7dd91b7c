#include "data/levels/levels.h"

#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "framework/table_enumerations.h"
#include "tables/level_tables.h"
#include "user.pb.h"

namespace {
int32_t NormalLevels() { return int32_t(Utils::Table::Group(&DRLevel::Type, 0).size()); }
}  // namespace

int32_t Levels::LastPassLevelID() const { return std::min(LevelInfo->level_now(), NormalLevels()); }

int32_t Levels::Levelid() const {
  int32_t& chosen = Global<LocalSave>()->Levelid;
  if (Global<GameSession>().gameData->OpenAllLevel) return chosen;
  if (LevelInfo->level_now() == 0) return 1;  // nothing is known yet
  const int32_t last = LastPassLevelID();
  if (chosen < 0 || chosen > last) chosen = last;
  return chosen;
}
void Levels::SetLevelid(int32_t level) {
  const bool any = Global<GameSession>().gameData->OpenAllLevel;
  Global<LocalSave>()->Levelid = any ? level : std::min(level, NormalLevels());
}
