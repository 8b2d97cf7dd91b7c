#pragma once
// Which screen lies over the battle; the battle's own buttons ask before they open another.
#include "engine/core/app.h"
#include "engine/core/describe.h"

namespace Utils::UI {

ENUM(FightUIState, Normal, SelectWeapon, PauseMenu, TurnTable, BuffInfo, TryWeapon, SuppressingFire,
     IntensifierDraw);

struct OverBattle {
  FightUIState state = FightUIState::Normal;
};
inline FightUIState& fightUIState() { return engine::App::State<OverBattle>().state; }

}  // namespace Utils::UI
