#pragma once
// A GrowthRun that presses widgets. SHOTS=folder saves a picture after every step.
#include "app/player_steps.h"
#include "data/player/red_dots.h"
#include "engine/render/snapshot.h"
#include "framework/open_ui.h"
#include "heroes/growth_run.h"
#include "shots.h"
#include "ui/framework/logic_ui_base.h"
#include "user.pb.h"

struct ScreenRun : GrowthRun {
  void TearDown() override { EXPECT_EQ(run->log.errors, 0) << run->log.lines.back().text; }

  // A player who owns `goods`, and for whom every function is open.
  void StartWith(const IntMap& goods) {
    Start();
    run->Grant(goods);
    OpenAllFunctions(*run);
    Start();
  }
  void Settle(double seconds = 1) {
    run->Play(seconds);
    if (!WantsShots()) return;
    const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
    engine::Snapshot(750, 1334).Save(ShotFile(test + std::to_string(++shots)));
  }
  void Open(const std::string& screen) {
    Utils::UI::OpenUI(screen);
    Settle(2);
  }
  void Press(std::string_view handler, std::string_view value = "") {
    engine::Press(handler, value);
    Settle();
  }
  void PressBelow(Object& root, std::string_view handler) {
    engine::PressBelow(root, handler);
    Settle();
  }
  template <class C>
  static C& Widget(std::string_view screen) {
    return *Utils::UI::FindUI(screen)->object().FindBelow<C>();
  }
  void CloseAward() { ::CloseAward(*run); }

  int shots = 0;
};
