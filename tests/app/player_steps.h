#pragma once
// Steps that a test lets its player take, whatever the screen.
#include "data/levels/levels.h"
#include "data/player/game_session.h"
#include "data/player/rewards.h"
#include "framework/constants.h"
#include "tables/level_tables.h"
#include "ui/player_screens.h"
#include "util/table.h"

// Wins a level on the server, and leaves the marks that the battle would leave.
inline void WinLevel(PlayerRun& run, int32_t level) {
  auto& levels = Global<Levels>();
  auto rewards = Global<Rewards>().Hold();
  run.Grant({{Const::EnergyID, Utils::Table::Load<DRLevel>(level)->CostEnergy}});
  proto::user::ArgLevelSettle result;
  result.set_level_now(level);
  result.set_victory(true);
  result.set_blood(80);
  ASSERT_TRUE(engine::Finish(levels.RpcLevelStart(level), 0.1));
  engine::Finish(levels.RpcLevelSettle(result), 0.1);
  rewards.Take();
  levels.SetLevelid(level + 1);
  Global<GameSession>().gameData->IsFirstPass = true;
  Global<GameSession>().battleData->NewLevelID = level + 1;
}

// The visible widgets of a class on an open screen.
template <class C>
std::vector<C*> WidgetsOn(std::string_view screen) {
  return Utils::UI::FindUI(screen)->object().AllBelow<C>(false);
}

// Presses a widget of one screen, and lets the server answer.
inline void Tap(PlayerRun& run, const char* screen, const char* handler, const char* value = "") {
  auto* open = Utils::UI::FindUI(screen);
  ASSERT_TRUE(open) << screen;
  engine::PressBelow(open->object(), handler, value);
  run.Play(1);
}

inline void CloseAward(PlayerRun& run) {
  ASSERT_TRUE(Utils::UI::IsOpen("UIAward"));
  Utils::UI::DeleteUI("UIAward");
  run.Play(3);
}
