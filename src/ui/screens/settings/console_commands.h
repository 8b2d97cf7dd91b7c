#pragma once
// The commands of the developer console, as tables that its screen walks: buttons with up to two inputs,
// switches, and sliders.
#include <span>

#include "framework/base.h"

struct ConsoleCommand {
  enum Needs { kAnywhere, kBattle, kBattleAndCloses };
  const char* name;
  Needs needs;
  std::array<const char*, 2> inputs;  // their hints; null: no such input
  Task<> (*run)(int32_t first, int32_t second);
};
std::span<const ConsoleCommand> ConsoleCommands();

struct ConsoleSwitch {
  const char* name;
  bool needs_battle;
  bool (*get)();
  void (*set)(bool on);
};
std::span<const ConsoleSwitch> ConsoleSwitches();

// All sliders need a battle.
struct ConsoleSlider {
  const char* name;
  float least, most;
  float (*get)();
  void (*set)(float value);
};
std::span<const ConsoleSlider> ConsoleSliders();
