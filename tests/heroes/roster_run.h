#pragma once
// A player with real screens and a real battle, for what leads from the one to the other.
#include "app/player_steps.h"
#include "battle/battle_run.h"
#include "data/player/red_dots.h"
#include "ui/framework/osa_list_adapter.h"

struct RosterRun : testing::Test {
  static constexpr int kItself = -1;
  BattleRun run;

  RosterRun() { Global<RedDotManage>().InitRedDotDict(); }

  void Open(const char* screen, std::any parameter = {}) {
    Utils::UI::OpenUI(screen, std::move(parameter));
    run.Play(0.5);
  }
  void Press(const char* handler) {
    engine::Press(handler);
    run.Play(0.7);
  }
  // Taps a cell or child of the last visible object of that name in a screen.
  void Press(const char* screen, const char* name, int child) {
    Object* holder = nullptr;
    Utils::UI::FindUI(screen)->object().EachBelow([&](const Object& o) {
      if (o.name == name && o.ActiveInTree()) holder = const_cast<Object*>(&o);
      return true;
    });
    ASSERT_TRUE(holder) << name;
    auto* list = holder->Find<OSAListAdapter>();
    Object* cell = child == kItself ? holder
                   : list           ? list->CellOf(child)
                                    : &*holder->children().at(size_t(child));
    ASSERT_TRUE(cell) << name;
    engine::Press(*cell);
    run.Play(0.7);
  }
  void Close(const char* screen) {
    EXPECT_TRUE(Utils::UI::IsOpen(screen)) << screen;
    Utils::UI::DeleteUI(screen);
    run.Play(0.5);
  }
  static std::string Read(const char* screen) {
    std::string all;
    for (const std::string& text : PlayerRun::Texts(screen)) all += text + "|";
    return all;
  }
};
