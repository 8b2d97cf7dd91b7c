#pragma once
// A player who has passed the first levels and plays the challenges through their screens.
#include <gmock/gmock.h>

#include "app/player_helpers.h"
#include "battle/ui/hud_run.h"
#include "engine/ui/scroll.h"
#include "framework/constants.h"
#include "localserver/wallet.h"
#include "ui/screens/battle/hud/battle_enemy_gen.h"

struct ChallengeRun : HudRun {
  using HudRun::HudRun;

  void Unlock() {
    OpenAllFunctions(*this);
    Login();
  }
  void PassDays(int days) {
    app.PassBy(days * 86400.0);
    Play(5);
  }
  void OpenHub() {
    Utils::UI::CloseAll();
    Utils::UI::OpenUI("UIChallenge");
    ClosePopups();
  }
  void ClosePopups() {
    for (int round = 0; round < 3; ++round) {  // one may follow the other
      Play(1);
      for (const char* popup : {"UIBuffInfo", "UIPlayerLevelUp", "UIAward"})
        if (auto* open = Utils::UI::FindUI(popup)) open->CloseSelf();
    }
    Play(1);
  }
  // Scrolls to a card of the hub and presses one of its widgets.
  void TapOn(std::string_view card, std::string_view handler, double wait = 0.7) {
    auto& view = *Utils::UI::FindUI("UIChallenge")->object().FindBelow<engine::ScrollArea>();
    const auto& cards = view.object().children().front()->children();
    const auto found = std::ranges::find_if(cards, [&](auto& each) { return each->name == card; });
    ASSERT_NE(found, cards.end());
    view.SetPlace({0, found - cards.begin() < 4 ? 1.0f : 0.0f});
    Play(0.1);
    engine::PressBelow(**found, handler);
    Play(wait);
  }
  // Starts a battle through `enter`, and answers what it opens with.
  void Enter(const std::function<void()>& enter, bool waves = false) {
    StartBy(enter, {.waves = waves, .screen = true});
    Answer();
  }
  void Answer() {
    Play(1);
    if (auto* rules = Utils::UI::FindUI("UIBuffInfo")) rules->CloseSelf();
    if (TheBattle().IsFourToTwoSkillMode()) return PickAll();
    Play(1);
    if (UIBattle::Instance()->EnemyGen->object().Active()) Tap("OnClickClose");
    if (Utils::UI::IsOpen("UISuppressingFire")) Tap("OnClickDecline");
  }
  void Finish(bool victory) {
    victory ? TheBattle().PassLevel() : TheBattle().PassFail();
    Play(4);
  }
};
